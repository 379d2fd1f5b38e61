import { nextTick } from 'vue'

/** An input method has taken the key, as the Enter that confirms pinyin. For Safari composing has ended by then: only 229 tells. */
export const isTaken = ({ isComposing, keyCode }: KeyboardEvent): boolean => isComposing || keyCode === 229

let written: Promise<void> = Promise.resolve()

/**
 * While pinyin is typed Vue leaves the field as it is, and then reads all of it again: what else has been written there
 * meanwhile is written again then, one after the other. False, and nothing runs: no word is half typed.
 */
export function afterWord(write: () => void): boolean {
  const field: (Element & { composing?: boolean }) | null = document.activeElement
  if (!field?.composing) return false
  const heard = new AbortController()
  const end = () => {
    heard.abort()
    written = written.then(() => nextTick()).then(write)
  }
  // WebKit tells only of a change when the field is left in the middle of a word.
  for (const type of ['compositionend', 'change']) field.addEventListener(type, end, { signal: heard.signal })
  return true
}

/** Writes behind the text of the field in use, from whose middle Vue would take the cursor. */
export function writeBehind(write: () => void): void {
  const field = document.activeElement as HTMLTextAreaElement
  const { value, selectionStart, selectionEnd } = field
  write()
  void nextTick(() => {
    if (selectionEnd < value?.length && field.value !== value && field.value.startsWith(value))
      field.setSelectionRange(selectionStart, selectionEnd)
  })
}
