import { toast } from './dialogs'

/**
 * Tells the user as soon as a field is full. The browser silently cuts what goes beyond its `maxlength`, typed,
 * pasted or dictated, and not every browser lets the app know what it has cut.
 */
export function watchFullFields(root: HTMLElement, signal: AbortSignal) {
  /** `addedLength`: how many characters the event is about to add. */
  function warnIfFull({ target }: Event, addedLength = 0) {
    const { value, maxLength } = target as HTMLInputElement | HTMLTextAreaElement
    if (maxLength > 0 && value.length + addedLength >= maxLength) toast('字数已满，多出的字不会输入', 4000)
  }
  function onBeforeInput(event: InputEvent) {
    const { selectionStart, selectionEnd } = event.target as HTMLTextAreaElement
    // Pinyin may be longer than the words that replace it.
    if (event.isComposing || !event.inputType.startsWith('insert')) return
    warnIfFull(event, (event.data ?? '').length - selectionEnd + selectionStart)
  }
  root.addEventListener('beforeinput', onBeforeInput, { signal })
  root.addEventListener('compositionend', event => warnIfFull(event), { signal })
}
