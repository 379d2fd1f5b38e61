import { toast } from '../dialogs'
import { takeTestAnswer } from '../testAnswers'
import { noAccessText } from '../noAccessText'

export interface SpeechResult {
  success: boolean
  wordStr: string
  eventType?: 'record_end'
}

export interface Recogniser {
  record(onResult: (result: SpeechResult) => void): void
  stop(): void
}

/** The browser's recogniser, for which TypeScript has no types. */
interface BrowserRecogniser {
  lang: string
  onresult(event: { results: { transcript: string }[][] }): void
  onerror(event: { error: string }): void
  onend(): void
  start(): void
  stop(): void
}
type WindowWithSpeech = Partial<
  Record<'SpeechRecognition' | 'webkitSpeechRecognition', new () => BrowserRecogniser>
>

/** How long, in ms, to wait for the last words after a recording. Without a connection they may never come. */
const LAST_WORDS_TIMEOUT = 10_000

/** The browser's own recogniser; undefined where there is none. */
export function createRecogniser(): Recogniser | undefined {
  const RecogniserClass =
    (window as WindowWithSpeech).SpeechRecognition ?? (window as WindowWithSpeech).webkitSpeechRecognition
  if (!RecogniserClass) return undefined
  let stop = () => {}
  return {
    /** Reports all that was said, once, when the speaker has paused or `stop` was called. */
    record(onResult) {
      let wordStr = ''
      let hasReportedEnd = false
      const reportEnd = (success: boolean) => {
        if (!hasReportedEnd) onResult({ success, wordStr, eventType: 'record_end' })
        hasReportedEnd = true
      }
      const testAnswer = takeTestAnswer<SpeechResult[]>('speech')
      if (testAnswer) {
        stop = () => setTimeout(reportEnd, 0, true)
        return testAnswer.value?.forEach(result => setTimeout(onResult, 0, result))
      }
      const browserRecogniser = new RecogniserClass()
      const reportFailure = () => {
        if (!hasReportedEnd) toast(noAccessText('语音识别失败，请检查网络和麦克风权限'))
        reportEnd(false)
      }
      browserRecogniser.lang = 'zh-CN'
      browserRecogniser.onresult = ({ results }) =>
        (wordStr = Array.from(results, ([best]) => best!.transcript).join(''))
      browserRecogniser.onerror = ({ error }) => {
        // "aborted" is a failure too: the app never aborts, but a phone call may, and what was said is lost.
        if (error !== 'no-speech') reportFailure()
      }
      browserRecogniser.onend = () => reportEnd(true)
      browserRecogniser.start()
      stop = () => {
        browserRecogniser.stop()
        setTimeout(reportFailure, LAST_WORDS_TIMEOUT)
      }
    },
    stop: () => stop()
  }
}
