import { toast } from '../dialogs'
import { takeAnswer } from '../testAnswers'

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

/** The browser's own recogniser; nothing where there is none. */
export function createRecogniser(): Recogniser | undefined {
  const Recognition = (window as Browser).SpeechRecognition ?? (window as Browser).webkitSpeechRecognition
  if (!Recognition) return undefined
  let running: Recognition | undefined
  return {
    /** Reports once, when the speaker has paused or `stop` was called: all that was heard. */
    record(onResult) {
      const given = takeAnswer<SpeechResult[]>('speech')
      if (given) return given.value?.forEach(result => setTimeout(onResult, 0, result))
      const recognition = (running = new Recognition())
      recognition.lang = 'zh-CN'
      let wordStr = ''
      recognition.onresult = ({ results }) =>
        (wordStr = Array.from(results, ([best]) => best!.transcript).join(''))
      recognition.onerror = ({ error }) => {
        if (!['no-speech', 'aborted'].includes(error)) toast('语音识别失败，请检查网络和麦克风权限')
      }
      recognition.onend = () => onResult({ success: true, wordStr, eventType: 'record_end' })
      recognition.start()
    },
    stop: () => running?.stop()
  }
}
