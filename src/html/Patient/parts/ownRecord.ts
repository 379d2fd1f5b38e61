import type { Page } from '@/shell/page'
import { windows } from '@/shell/windows'

/**
 * The record that a page was opened from, and the windows above it up to the page's own. A push or a consultation
 * may have opened that record in a window of another name, above another patient's record.
 */
export function ownRecord({ host }: Page) {
  const upToHere = windows.slice(0, windows.indexOf(host) + 1)
  const position = upToHere.findLastIndex(({ page }) => page === 'html/Patient/InPatientDetail_win')
  return position < 0
    ? { above: [host] }
    : { record: upToHere[position], above: upToHere.slice(position + 1) }
}
