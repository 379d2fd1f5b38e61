import { toast } from '../dialogs'
import { takeAnswer } from '../testAnswers'
import { whyWithheld } from '../withheld'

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
interface Recognition {
  lang: string
  onresult(event: { results: { transcript: string }[][] }): void
  onerror(event: { error: string }): void
  onend(): void
  start(): void
  stop(): void
}
type Browser = Partial<Record<'SpeechRecognition' | 'webkitSpeechRecognition', new () => Recognition>>

/** How long, in ms, to wait for the last words after a recording. Without a connection they may never come. */
const LAST_WORDS_TIMEOUT = 10_000

/** The browser's own recogniser; undefined where there is none. */
export function createRecogniser(): Recogniser | undefined {
  const Recognition = (window as Browser).SpeechRecognition ?? (window as Browser).webkitSpeechRecognition
  if (!Recognition) return undefined
  let stop = () => {}
  return {
    /** Reports all that was said, once, when the speaker has paused or `stop` was called. */
    record(onResult) {
      let wordStr = ''
      let isOver = false
      const end = (success: boolean) => {
        if (!isOver) onResult({ success, wordStr, eventType: 'record_end' })
        isOver = true
      }
      const testAnswer = takeAnswer<SpeechResult[]>('speech')
      if (testAnswer) {
        stop = () => setTimeout(end, 0, true)
        return testAnswer.value?.forEach(result => setTimeout(onResult, 0, result))
      }
      const recognition = new Recognition()
      const fail = () => {
        if (!isOver) toast(whyWithheld('语音识别失败，请检查网络和麦克风权限'))
        end(false)
      }
      recognition.lang = 'zh-CN'
      recognition.onresult = ({ results }) =>
        (wordStr = Array.from(results, ([best]) => best!.transcript).join(''))
      recognition.onerror = ({ error }) => {
        // "aborted" is a failure too: the app never aborts, but a phone call may, and what was said is lost.
        if (error !== 'no-speech') fail()
      }
      recognition.onend = () => end(true)
      recognition.start()
      stop = () => {
        recognition.stop()
        setTimeout(fail, LAST_WORDS_TIMEOUT)
      }
    },
    stop: () => stop()
  }
}
