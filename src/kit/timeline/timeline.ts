import { getCurrentDate, GetBeforeDate } from '@/script/dates'

/** The year to write above a row of reports: where it changes, but never this year. */
export function yearHeading(year?: string | number | null, previous?: string | number | null): string {
  const text = String(year ?? '')
  return text === String(previous ?? '') || text === getCurrentDate().slice(0, 4) ? '' : text
}

/** "今天" or "昨天" for "yyyy-MM-dd", or for "MM-dd" in any year; else ''. */
export function dayWord(date: string): '今天' | '昨天' | '' {
  if (date && getCurrentDate().endsWith(date)) return '今天'
  return date && GetBeforeDate(1).endsWith(date) ? '昨天' : ''
}
