import { shallowRef, watch } from 'vue'
import { finishBeforeSave } from '@/shell/pendingInputs'
import { toast } from '@/shell/dialogs'
import { repeatAfterComposition, writeKeepingCursor } from '@/shell/inputMethod'
import { log } from '@/shell/system'
import { createRecogniser, type Recogniser, type SpeechResult } from '@/shell/media/speech'
import { usePage, type Page } from '@/shell/page'

/** Where dictated text goes: an input element, or a ref. */
interface DictationTarget {
  value: string
}

interface TouchLY {
  (field?: DictationTarget, callback?: (text: string) => void): void
  readonly isListening: boolean
}

const dictationByPage = new WeakMap<Page, TouchLY>()

/**
 * Returns a function that starts dictation, and stops it when called again. The words are added to the field, or go
 * to the callback, which then gets all later dictation of the page too. With a callback, dictation goes on after a
 * pause until nothing more is said.
 */
export function useTouchLY(): TouchLY {
  const page = usePage()
  const touchLY = dictationByPage.get(page) ?? createDictation(page)
  dictationByPage.set(page, touchLY)
  page.onPanelBack(touchLY, () => touchLY.isListening)
  // Stops when another window opens: what is said then is about that window.
  watch(
    () => page.visible,
    isVisible => isVisible || !touchLY.isListening || touchLY()
  )
  return touchLY
}

function createDictation(page: Page): TouchLY {
  const activeRecordingToken = shallowRef<object>()
  let pageCallback: ((text: string) => void) | undefined
  let recogniser: Recogniser | undefined

  /** Starts a recording. Its results go to the field or callback given here, however late they come. */
  function startRecording(field: DictationTarget | undefined, callback = pageCallback): void {
    if (!recogniser) {
      recogniser = createRecogniser()
      log(recogniser ? 'Speech recogniser ready' : 'No speech recogniser')
    }
    if (!recogniser) return toast('当前设备不支持语音识别')
    const recordingToken = (activeRecordingToken.value = {})
    const isActive = () => activeRecordingToken.value === recordingToken
    page.showProgress({ title: '语音识别中...', text: '请对着麦克风说话...', modal: false })
    let previousResult = ''
    let writtenText = ''

    function onResult({ success, wordStr, eventType }: SpeechResult) {
      /** Empty after a failure, or if nothing was said. */
      const newText = success ? addedMarkOrResult(wordStr, previousResult) : ''
      if (success) previousResult = wordStr
      const isEnd = eventType === 'record_end'
      if (callback) {
        if (newText) callback(newText)
        if (isEnd && isActive()) return newText ? startRecording(field, callback) : finishRecording()
        return
      }
      if ((isEnd || isClosingMark(newText)) && isActive()) finishRecording()
      if (field && newText) writeToField(field, newText)
    }

    /** Adds a single character. A longer text replaces what was written before it; what was typed since stays. */
    function writeToField(field: DictationTarget, newText: string) {
      const isAdded = newText.length === 1
      const replacedText = isAdded ? '' : writtenText
      writtenText = isAdded ? writtenText + newText : newText
      const writeText = () => {
        const currentText = field.value ?? ''
        const keptText =
          replacedText && currentText.endsWith(replacedText)
            ? currentText.slice(0, -replacedText.length)
            : currentText
        writeKeepingCursor(() => (field.value = keptText + newText))
      }
      writeText()
      repeatAfterComposition(field, writeText)
    }

    const recordingPromise = new Promise<boolean>(resolve =>
      recogniser!.record(
        page.whileOpen(result => {
          onResult(result)
          if (result.eventType) resolve(result.success)
        })
      )
    )
    finishBeforeSave(page, recordingPromise, stopRecording)
  }
  function stopRecording() {
    recogniser?.stop()
    finishRecording()
  }
  function finishRecording() {
    activeRecordingToken.value = undefined
    page.hideProgress()
  }

  page.onClose(() => recogniser?.stop())
  function touchLY(field?: DictationTarget, callback?: (text: string) => void) {
    pageCallback = callback ?? pageCallback
    if (activeRecordingToken.value) stopRecording()
    else startRecording(field)
  }
  return Object.defineProperty(touchLY, 'isListening', { get: () => !!activeRecordingToken.value }) as TouchLY
}

/** Returns only the punctuation mark if a result adds nothing else to the previous one. */
const addedMarkOrResult = (result: string, previousResult: string) =>
  ['。', '，', '？', '！'].find(mark => result === previousResult + mark) ?? result

/** A mark that ends the dictation to a field. */
const isClosingMark = (text: string) => text.length === 1 && '。,!?'.includes(text)
