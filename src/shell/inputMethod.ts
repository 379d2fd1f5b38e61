import { nextTick } from 'vue'

/** An input method has taken the key, as the Enter that confirms pinyin. For Safari composing has ended by then: only 229 tells. */
export const isTaken = ({ isComposing, keyCode }: KeyboardEvent): boolean => isComposing || keyCode === 229

/**
 * While pinyin is typed Vue leaves the field as it is, and then reads all of it again: what else writes there waits for
 * that. False, and nothing is run: no word is half typed.
 */
export function afterWord(run: () => void): boolean {
  const field: (Element & { composing?: boolean }) | null = document.activeElement
  if (!field?.composing) return false
  const heard = new AbortController()
  const end = () => {
    heard.abort()
    void nextTick(run)
  }
  // WebKit tells only of a change when the field is left in the middle of a word.
  for (const type of ['compositionend', 'change']) field.addEventListener(type, end, { signal: heard.signal })
  return true
}
