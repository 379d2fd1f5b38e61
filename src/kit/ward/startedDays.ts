import type { ServerDateText } from '@/script/rows/envelope'
import { parseServerDate } from '@/script/serverDates'

/** Days between two times, of 24 hours each; one that has begun counts. 0 without a first time. */
export function startedDays(startTime: ServerDateText | null | undefined, endTime = new Date()): number {
  const milliseconds = endTime.getTime() - (startTime ? parseServerDate(String(startTime)).getTime() : NaN)
  return isNaN(milliseconds) ? 0 : Math.trunc(milliseconds / 86_400_000) + 1
}
