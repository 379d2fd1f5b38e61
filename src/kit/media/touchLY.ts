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
  let isListening = false
  let field: TextField | undefined
  let textBefore = ''
  let resultBefore = ''
  let callBack: ((text: string) => void) | undefined
  let recogniser: Recogniser | undefined

  function start(target?: TextField) {
    isListening = true
    page.showProgress({ title: '语音识别中...', text: '请对着麦克风说话...', modal: false })
    field = target
    textBefore = target?.value ?? ''
    if (!recogniser) {
      recogniser = createRecogniser()
      log(recogniser ? 'Speech recogniser ready' : 'No speech recogniser')
    }
    recogniser?.record(page.guard(take))
  }
  function end() {
    if (!isListening) return
    isListening = false
    page.hideProgress()
  }

  function take({ success, wordStr, eventType }: SpeechResult) {
    if (!success) return
    const text = newPart(wordStr, resultBefore)
    resultBefore = wordStr
    if (callBack) return callBack(text)
    const isOneSign = text.length === 1
    if (eventType === 'record_end' || (isOneSign && '。,!?'.includes(text))) end()
    if (field && text) field.value = (isOneSign ? field.value : textBefore) + text
  }

  page.onClose(() => recogniser?.stop())
  return (target, callback) => {
    callBack = callback ?? callBack
    if (!isListening) return start(target)
    // The text of what was said last still arrives, in the field where it was begun.
    recogniser?.stop()
    end()
  }
}

/** A result that repeats the one before and only closes it brings just the mark. */
const newPart = (result: string, before: string) =>
  ['。', '，', '？', '！'].find(mark => result === before + mark) ?? result
