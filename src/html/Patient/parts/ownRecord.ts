import type { Page } from '@/shell/page'
import { windows } from '@/shell/windows'

/**
 * The record that a page was opened from, and the windows from there up to the page's own. A push or a consultation
 * may have opened it above the record of somebody else, under another name.
 */
export function ownRecord({ host }: Page) {
  const upToHere = windows.slice(0, windows.indexOf(host) + 1)
  const position = upToHere.findLastIndex(({ page }) => page === 'html/Patient/InPatientDetail_win')
  return position < 0
    ? { above: [host] }
    : { record: upToHere[position], above: upToHere.slice(position + 1) }
}
