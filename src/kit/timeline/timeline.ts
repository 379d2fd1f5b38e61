import { getCurrentDate, GetBeforeDate } from '@/script/dates'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'

/** The year to write above a report: where it changes. A list begins with this year, which needs no heading there. */
export function yearHeading(year: ServiceValue, yearAbove?: ServiceValue): string {
  return equals(year, asText(yearAbove) || getCurrentDate().slice(0, 4)) ? '' : asText(year)
}

/** "MM-dd" of this year, "yyyy-MM-dd" of any other. */
export const dayWithPastYear = (year: ServiceValue, day: ServiceValue) =>
  [yearHeading(year), asText(day)].filter(Boolean).join('-')

/** "今天" or "昨天" for "yyyy-MM-dd", or for "MM-dd" in any year; else ''. */
export function relativeDayOf(date: string): '今天' | '昨天' | '' {
  if (date && getCurrentDate().endsWith(date)) return '今天'
  return date && GetBeforeDate(1).endsWith(date) ? '昨天' : ''
}

export type Freshness = 'today' | 'recent' | ''

/** Whether a day is today, one of the two before, or older; "MM-dd" counts in any year. */
export function freshnessOf(date: string): Freshness {
  const daysAgo = [0, 1, 2].findIndex(days =>
    [GetBeforeDate(days), GetBeforeDate(days).slice(5)].includes(date)
  )
  return daysAgo < 0 ? '' : daysAgo ? 'recent' : 'today'
}
