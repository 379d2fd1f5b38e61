import { M_confirm } from '@/script/messages'
import { usePage } from '@/shell/page'

/**
 * 返回, the swipe and the back key ask before what was typed into the page's window is given up:
 * `asksToLeave('邮件尚未发送', () => !!text.value)`.
 */
export function asksToLeave(state: string, isUnsaved: () => boolean): void {
  const page = usePage()
  page.onBack(async () => {
    // Whoever leaves a running save has been asked already.
    const isFree = !!page.host.saves || !isUnsaved()
    if (isFree || (await M_confirm(`${state}，确定要返回吗？`))) page.closeWindow()
  })
}
