import { toast } from './dialogs'

/**
 * The browser cuts what goes beyond a field's `maxlength`, typed, pasted or dictated, and says nothing: so we do, as
 * soon as the field is full. Not every browser tells what it has cut.
 */
export function watchFullFields(root: HTMLElement, signal: AbortSignal) {
  /** `growth`: what the event is about to add. */
  function tell({ target }: Event, growth = 0) {
    const { value, maxLength } = target as HTMLInputElement | HTMLTextAreaElement
    if (maxLength > 0 && value.length + growth >= maxLength) toast('字数已满，多出的字不会输入', 4000)
  }
  function beforeInput(event: InputEvent) {
    const { selectionStart, selectionEnd } = event.target as HTMLTextAreaElement
    // Pinyin may take more room until its words are chosen.
    if (event.isComposing || !event.inputType.startsWith('insert')) return
    tell(event, (event.data ?? '').length - selectionEnd + selectionStart)
  }
  root.addEventListener('beforeinput', beforeInput, { signal })
  root.addEventListener('compositionend', event => tell(event), { signal })
}
