import { log } from '@/shell/system'
import { createRecogniser, type Recogniser, type SpeechResult } from '@/shell/media/speech'
import { usePage, type Page } from '@/shell/page'

/** A field that takes text: an element, or a reference to its text. */
export interface TextField {
  value: string
}

type TouchLY = (field?: TextField, callback?: (text: string) => void) => void

const ofPage = new WeakMap<Page, TouchLY>()

/**
 * Dictation of the page: the first call listens, the next one stops. What is heard goes behind the text of the field,
 * or to the callback; once a callback was given it serves every later call on the page.
 */
export function useTouchLY(): TouchLY {
  const page = usePage()
  const touchLY = ofPage.get(page) ?? dictation(page)
  ofPage.set(page, touchLY)
  return touchLY
}

function dictation(page: Page): TouchLY {
  /** The recording that listens now. */
  let listening: object | undefined
  let callBack: ((text: string) => void) | undefined
  let recogniser: Recogniser | undefined

  /** What a recording hears goes where it was begun, however late it comes. */
  function start(field: TextField | undefined, callback = callBack) {
    const recording = (listening = {})
    page.showProgress({ title: '语音识别中...', text: '请对着麦克风说话...', modal: false })
    let resultBefore = ''
    let written = ''

    function take({ success, wordStr, eventType }: SpeechResult) {
      if (!success) return
      const text = newPart(wordStr, resultBefore)
      resultBefore = wordStr
      if (callback) return callback(text)
      const isOneSign = text.length === 1
      const isLast = eventType === 'record_end' || (isOneSign && '。,!?'.includes(text))
      if (isLast && listening === recording) end()
      if (!field || !text) return
      // A longer result takes the place of the one before; what was typed meanwhile stays.
      const kept =
        !isOneSign && written && field.value.endsWith(written)
          ? field.value.slice(0, -written.length)
          : field.value
      written = isOneSign ? written + text : text
      field.value = (kept ?? '') + text
    }

    if (!recogniser) {
      recogniser = createRecogniser()
      log(recogniser ? 'Speech recogniser ready' : 'No speech recogniser')
    }
    recogniser?.record(page.guard(take))
  }
  function end() {
    listening = undefined
    page.hideProgress()
  }

  page.onClose(() => recogniser?.stop())
  return (target, callback) => {
    callBack = callback ?? callBack
    if (!listening) return start(target)
    recogniser?.stop()
    end()
  }
}

/** A result that repeats the one before and only closes it brings just the mark. */
const newPart = (result: string, before: string) =>
  ['。', '，', '？', '！'].find(mark => result === before + mark) ?? result
