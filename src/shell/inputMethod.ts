import { nextTick } from 'vue'

/** An input method has taken the key, as the Enter that confirms pinyin. For Safari composing has ended by then: only 229 tells. */
export const isTaken = ({ isComposing, keyCode }: KeyboardEvent): boolean => isComposing || keyCode === 229

let written: Promise<void> = Promise.resolve()

/**
 * While pinyin is typed Vue leaves the field as it is, and then reads all of it again: what else has been written there
 * meanwhile is written again then, one after the other. A text that the word was not typed into stays as it is.
 */
export function afterWord(text: { value: unknown }, write: () => void): void {
  const field: (Element & { composing?: boolean }) | null = document.activeElement
  if (!field?.composing) return
  const heard = new AbortController()
  const { signal } = heard
  let before: unknown
  const end = () => {
    heard.abort()
    written = written.then(() => nextTick()).then(() => (text.value === before ? undefined : write()))
  }
  // WebKit tells only of a change when the field is left in the middle of a word.
  for (const type of ['compositionend', 'change']) {
    // Before Vue reads the field.
    field.addEventListener(type, () => (before = text.value), { capture: true, signal })
    field.addEventListener(type, end, { signal })
  }
}

/** Writes behind the text of the field in use. Vue would take the cursor or the marked words from whoever types there. */
export function writeBehind(write: () => void): void {
  const field = document.activeElement as HTMLTextAreaElement
  const { value, selectionStart, selectionEnd } = field
  write()
  void nextTick(() => {
    if (selectionStart < value?.length && field.value !== value)
      field.setSelectionRange(selectionStart, selectionEnd)
  })
}
