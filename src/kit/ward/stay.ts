import type { ServerDateText } from '@/script/rows/envelope'
import { parseServerDate } from '@/script/serverDates'

/** Days in hospital, of 24 hours each; one that has begun counts. 0 without an admission. */
export function stayDays(admissionDate: ServerDateText | null | undefined, now = new Date()): number {
  const milliseconds =
    now.getTime() - (admissionDate ? parseServerDate(String(admissionDate)).getTime() : NaN)
  return isNaN(milliseconds) ? 0 : Math.trunc(milliseconds / 86_400_000) + 1
}
