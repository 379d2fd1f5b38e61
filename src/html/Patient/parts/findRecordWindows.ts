import type { Page } from '@/shell/page'
import { windows } from '@/shell/windows'

/**
 * The record that a page was opened from, and the windows above it up to the page's own. A push or a consultation
 * may have opened that record in a window of another name, above another patient's record.
 */
export function findRecordWindows({ hostWindow }: Page) {
  const windowsUpToPage = windows.slice(0, windows.indexOf(hostWindow) + 1)
  const recordIndex = windowsUpToPage.findLastIndex(({ page }) => page === 'html/Patient/InPatientDetail_win')
  return recordIndex < 0
    ? { windowsAbove: [hostWindow] }
    : { recordWindow: windowsUpToPage[recordIndex], windowsAbove: windowsUpToPage.slice(recordIndex + 1) }
}
