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

/** The browser's own recogniser; nothing where there is none. */
export function createRecogniser(): Recogniser | undefined {
  const Recognition = (window as any).SpeechRecognition ?? (window as any).webkitSpeechRecognition
  if (!Recognition) return undefined
  let running: any
  return {
    /** Reports once, when the speaker has paused or `stop` was called: all that was heard. */
    record(onResult) {
      const given = takeAnswer<SpeechResult[]>('speech')
      if (given) return given.value?.forEach(result => setTimeout(onResult, 0, result))
      const recognition = (running = new Recognition())
      recognition.lang = 'zh-CN'
      let wordStr = ''
      recognition.onresult = ({ results }: { results: { transcript: string }[][] }) =>
        (wordStr = Array.from(results, ([best]) => best!.transcript).join(''))
      recognition.onerror = ({ error }: { error: string }) => {
        if (!['no-speech', 'aborted'].includes(error)) toast('语音识别失败，请检查网络和麦克风权限')
      }
      recognition.onend = () => onResult({ success: true, wordStr, eventType: 'record_end' })
      recognition.start()
    },
    stop: () => running?.stop()
  }
}
