import { shallowRef, watch } from 'vue'
import { awaitArrival } from '@/shell/arrivals'
import { toast } from '@/shell/dialogs'
import { afterWord, writeBehind } from '@/shell/inputMethod'
import { log } from '@/shell/system'
import { createRecogniser, type Recogniser, type SpeechResult } from '@/shell/media/speech'
import { usePage, type Page } from '@/shell/page'

/** A field that takes text: an element, or a reference to its text. */
interface TextField {
  value: string
}

interface TouchLY {
  (field?: TextField, callback?: (text: string) => void): void
  readonly isListening: boolean
}

const ofPage = new WeakMap<Page, TouchLY>()

/**
 * Dictation of the page: the first call listens, the next one stops. What is heard goes behind the text of the field,
 * or to the callback; once a callback was given it serves every later call on the page. With a callback it listens
 * on after a pause, until nothing more is heard.
 */
export function useTouchLY(): TouchLY {
  const page = usePage()
  const touchLY = ofPage.get(page) ?? dictation(page)
  ofPage.set(page, touchLY)
  page.onPanelBack(touchLY, () => touchLY.isListening)
  // What is said from now on is about whatever lies in front.
  watch(
    () => page.visible,
    isVisible => isVisible || !touchLY.isListening || touchLY()
  )
  return touchLY
}

function dictation(page: Page): TouchLY {
  /** The recording that listens now. */
  const listening = shallowRef<object>()
  let callBack: ((text: string) => void) | undefined
  let recogniser: Recogniser | undefined

  /** What a recording hears goes where it was begun, however late it comes. */
  function start(field: TextField | undefined, callback = callBack): void {
    if (!recogniser) {
      recogniser = createRecogniser()
      log(recogniser ? 'Speech recogniser ready' : 'No speech recogniser')
    }
    if (!recogniser) return toast('当前设备不支持语音识别')
    const recording = (listening.value = {})
    page.showProgress({ title: '语音识别中...', text: '请对着麦克风说话...', modal: false })
    let resultBefore = ''
    let written = ''

    function take({ success, wordStr, eventType }: SpeechResult) {
      if (!success) return eventType && listening.value === recording ? end() : undefined
      const text = newPart(wordStr, resultBefore)
      resultBefore = wordStr
      if (callback) {
        if (text) callback(text)
        if (eventType !== 'record_end' || listening.value !== recording) return
        return text ? start(field, callback) : end()
      }
      const isOneSign = text.length === 1
      const isLast = eventType === 'record_end' || (isOneSign && '。,!?'.includes(text))
      if (isLast && listening.value === recording) end()
      if (!field || !text) return
      const before = written
      written = isOneSign ? before + text : text
      // A longer result takes the place of the one before; what was typed meanwhile stays.
      const write = () => {
        const now = field.value ?? ''
        const kept = !isOneSign && before && now.endsWith(before) ? now.slice(0, -before.length) : now
        writeBehind(() => (field.value = kept + text))
      }
      write()
      afterWord(field, write)
    }

    const heard = new Promise<boolean>(resolve =>
      recogniser!.record(
        page.guard(result => {
          take(result)
          if (result.eventType) resolve(result.success)
        })
      )
    )
    awaitArrival(page, heard, stop)
  }
  function stop() {
    recogniser?.stop()
    end()
  }
  function end() {
    listening.value = undefined
    page.hideProgress()
  }

  page.onClose(() => recogniser?.stop())
  function touchLY(target?: TextField, callback?: (text: string) => void) {
    callBack = callback ?? callBack
    if (listening.value) stop()
    else start(target)
  }
  return Object.defineProperty(touchLY, 'isListening', { get: () => !!listening.value }) as TouchLY
}

/** A result that repeats the one before and only closes it brings just the mark. */
const newPart = (result: string, before: string) =>
  ['。', '，', '？', '！'].find(mark => result === before + mark) ?? result
