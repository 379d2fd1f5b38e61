import { nextTick } from 'vue'

/**
 * Whether a key press belongs to an input method, such as the Enter that confirms pinyin. In Safari `isComposing` is
 * already false then, and only the code 229 tells.
 */
export const isForInputMethod = ({ isComposing, keyCode }: KeyboardEvent): boolean =>
  isComposing || keyCode === 229

let lastWrite: Promise<void> = Promise.resolve()

/**
 * Repeats `writeText`, which has changed a text, once the pinyin that the user is typing has become words. Until then
 * Vue leaves the field as it is, and afterwards reads all of it, which undoes the change. Several changes are
 * repeated in order. A text in another field needs no repetition.
 */
export function repeatAfterComposition(textRef: { value: unknown }, writeText: () => void): void {
  const field: (Element & { composing?: boolean }) | null = document.activeElement
  if (!field?.composing) return
  const abortController = new AbortController()
  const { signal } = abortController
  let changedValue: unknown
  const onCompositionEnd = () => {
    abortController.abort()
    lastWrite = lastWrite
      .then(() => nextTick())
      .then(() => {
        if (textRef.value !== changedValue) writeText()
      })
  }
  // WebKit sends only `change` when the field is left in the middle of a word.
  for (const eventName of ['compositionend', 'change']) {
    // Captured, so that it runs before Vue reads the field.
    field.addEventListener(eventName, () => (changedValue = textRef.value), { capture: true, signal })
    field.addEventListener(eventName, onCompositionEnd, { signal })
  }
}

/**
 * Runs a change that adds text to the end of the field in use. Vue would move the cursor or selection away from
 * where the user is typing, so both are restored.
 */
export function writeKeepingCursor(writeText: () => void): void {
  const field = document.activeElement as HTMLTextAreaElement
  const { value, selectionStart, selectionEnd } = field
  writeText()
  void nextTick(() => {
    if (selectionStart < value?.length && field.value !== value)
      field.setSelectionRange(selectionStart, selectionEnd)
  })
}
