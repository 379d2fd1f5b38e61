import { M_confirm } from '@/script/messages'
import { usePage } from '@/shell/page'

/**
 * Makes 返回, the swipe and the back key ask first while the window has unsaved input, or is still receiving a picture
 * or dictated words: `warnUnsaved('邮件尚未发送', () => !!text.value)`.
 */
export function warnUnsaved(state: string | (() => string), isUnsaved: () => boolean): void {
  const page = usePage()
  const unsaved = () => {
    if (isUnsaved() || page.host.pendingInputs.size) return typeof state === 'string' ? state : state()
  }
  page.onUnsaved(unsaved)
  page.onBack(async isAsked => {
    const text = isAsked ? undefined : unsaved()
    if (!text || (await M_confirm(`${text}，确定要返回吗？`))) page.closeWindow()
  })
}

/** Tells whether a form has changed since the beginning, or since its last `keep()`: for `warnUnsaved`. */
export function changesOf(form: () => unknown) {
  const current = () => JSON.stringify(form())
  let stored = current()
  return Object.assign(() => current() !== stored, { keep: () => void (stored = current()) })
}
