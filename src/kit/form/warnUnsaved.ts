import { M_confirm } from '@/script/messages'
import { usePage } from '@/shell/page'

/**
 * Makes 返回, the swipe and the back key ask first while the window has unsaved input, or is still receiving a picture
 * or dictated words: `warnUnsaved('邮件尚未发送', () => !!text.value)`.
 */
export function warnUnsaved(description: string | (() => string), isUnsaved: () => boolean): void {
  const page = usePage()
  const describeUnsaved = () => {
    if (isUnsaved() || page.hostWindow.pendingInputs.size)
      return typeof description === 'string' ? description : description()
  }
  page.onDescribeUnsaved(describeUnsaved)
  page.onBack(async isConfirmed => {
    const text = isConfirmed ? undefined : describeUnsaved()
    if (!text || (await M_confirm(`${text}，确定要返回吗？`))) page.closeWindow()
  })
}

/** Tells whether a form has changed since the beginning, or since its last `markSaved()`: for `warnUnsaved`. */
export function trackChanges(readForm: () => unknown) {
  const currentJson = () => JSON.stringify(readForm())
  let unchangedJson = currentJson()
  return Object.assign(() => currentJson() !== unchangedJson, {
    markSaved: () => void (unchangedJson = currentJson())
  })
}
