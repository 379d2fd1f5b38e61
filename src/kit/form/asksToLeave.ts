import { M_confirm } from '@/script/messages'
import { usePage } from '@/shell/page'

/**
 * 返回, the swipe and the back key ask before what was typed into the page's window, or is on its way there, is given
 * up: `asksToLeave('邮件尚未发送', () => !!text.value)`.
 */
export function asksToLeave(state: string | (() => string), isUnsaved: () => boolean): void {
  const page = usePage()
  const unsaved = () => {
    if (isUnsaved() || page.host.arrivals.size) return typeof state === 'string' ? state : state()
  }
  page.onUnsaved(unsaved)
  page.onBack(async isAsked => {
    const text = isAsked ? undefined : unsaved()
    if (!text || (await M_confirm(`${text}，确定要返回吗？`))) page.closeWindow()
  })
}

/** Whether a form is another than at the beginning, or when it was last `kept`: for `asksToLeave`. */
export function changesOf(form: () => unknown) {
  const written = () => JSON.stringify(form())
  let stored = written()
  return Object.assign(() => written() !== stored, { keep: () => void (stored = written()) })
}
