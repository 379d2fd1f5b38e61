import { shallowRef, watch } from 'vue'
import { finishBeforeSave } from '@/shell/pendingInputs'
import { toast } from '@/shell/dialogs'
import { afterComposition, writeKeepingCursor } from '@/shell/inputMethod'
import { log } from '@/shell/system'
import { createRecogniser, type Recogniser, type SpeechResult } from '@/shell/media/speech'
import { usePage, type Page } from '@/shell/page'

/** Where dictated text goes: an input element, or a ref. */
interface TextField {
  value: string
}

interface TouchLY {
  (field?: TextField, callback?: (text: string) => void): void
  readonly isListening: boolean
}

const dictations = new WeakMap<Page, TouchLY>()

/**
 * Returns a function that starts dictation, and stops it when called again. The words are added to the field, or go
 * to the callback, which then gets all later dictation of the page too. With a callback, dictation goes on after a
 * pause until nothing more is said.
 */
export function useTouchLY(): TouchLY {
  const page = usePage()
  const touchLY = dictations.get(page) ?? dictation(page)
  dictations.set(page, touchLY)
  page.onPanelBack(touchLY, () => touchLY.isListening)
  // Stops when another window opens: what is said then is about that window.
  watch(
    () => page.visible,
    isVisible => isVisible || !touchLY.isListening || touchLY()
  )
  return touchLY
}

function dictation(page: Page): TouchLY {
  const activeRecording = shallowRef<object>()
  let callBack: ((text: string) => void) | undefined
  let recogniser: Recogniser | undefined

  /** Starts a recording. Its results go to the field or callback given here, however late they come. */
  function start(field: TextField | undefined, callback = callBack): void {
    if (!recogniser) {
      recogniser = createRecogniser()
      log(recogniser ? 'Speech recogniser ready' : 'No speech recogniser')
    }
    if (!recogniser) return toast('当前设备不支持语音识别')
    const recording = (activeRecording.value = {})
    page.showProgress({ title: '语音识别中...', text: '请对着麦克风说话...', modal: false })
    let resultBefore = ''
    let written = ''

    function onResult({ success, wordStr, eventType }: SpeechResult) {
      if (!success) return eventType && activeRecording.value === recording ? end() : undefined
      const text = newPart(wordStr, resultBefore)
      resultBefore = wordStr
      if (callback) {
        if (text) callback(text)
        if (eventType !== 'record_end' || activeRecording.value !== recording) return
        return text ? start(field, callback) : end()
      }
      const isOneCharacter = text.length === 1
      const isLast = eventType === 'record_end' || (isOneCharacter && '。,!?'.includes(text))
      if (isLast && activeRecording.value === recording) end()
      if (!field || !text) return
      const before = written
      written = isOneCharacter ? before + text : text
      // A longer result replaces the previous one; what was typed since stays.
      const write = () => {
        const current = field.value ?? ''
        const kept =
          !isOneCharacter && before && current.endsWith(before) ? current.slice(0, -before.length) : current
        writeKeepingCursor(() => (field.value = kept + text))
      }
      write()
      afterComposition(field, write)
    }

    const finished = new Promise<boolean>(resolve =>
      recogniser!.record(
        page.guard(result => {
          onResult(result)
          if (result.eventType) resolve(result.success)
        })
      )
    )
    finishBeforeSave(page, finished, stop)
  }
  function stop() {
    recogniser?.stop()
    end()
  }
  function end() {
    activeRecording.value = undefined
    page.hideProgress()
  }

  page.onClose(() => recogniser?.stop())
  function touchLY(target?: TextField, callback?: (text: string) => void) {
    callBack = callback ?? callBack
    if (activeRecording.value) stop()
    else start(target)
  }
  return Object.defineProperty(touchLY, 'isListening', { get: () => !!activeRecording.value }) as TouchLY
}

/** Returns only the punctuation mark if a result adds nothing else to the previous one. */
const newPart = (result: string, before: string) =>
  ['。', '，', '？', '！'].find(mark => result === before + mark) ?? result
