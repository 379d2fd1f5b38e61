import { dateToStr, strToDate } from './dates'
import type { ServerDateText } from './rows/envelope'

type Text = ServerDateText | null | undefined

/**
 * For dates before 1901, browsers use solar time (Shanghai: UTC+8:05:43), but the service uses clock time. It writes
 * "no end" as midnight of 1900-01-01, which must stay midnight.
 */
function localTime(milliseconds: number): Date {
  const date = new Date(milliseconds)
  if (date.getFullYear() > 1900) return date
  const clockTime = new Date(milliseconds - new Date(2000, 0).getTimezoneOffset() * 60_000)
  date.setFullYear(clockTime.getUTCFullYear(), clockTime.getUTCMonth(), clockTime.getUTCDate())
  date.setHours(clockTime.getUTCHours(), clockTime.getUTCMinutes())
  return date
}

/** Parses a date of the service. Only the milliseconds count; the time zone after them is ignored. */
export function instant(text: string): Date {
  const digits = /^(?:\/Date\()?(-?\d+)(?:[+-]\d*)?(?:\)\/)?$/.exec(text.trim())
  return digits ? localTime(Number(digits[1])) : strToDate(text)
}

const render = (text: Text, pattern: string) => (text ? dateToStr(instant(String(text)), pattern) : '')
export { render as renderInstant }

/** "yyyy-MM-dd hh:mm"; a text that is no service date stays as it is. */
export const renderTimeLong = (text: Text) =>
  text && !text.includes('/Date(') ? text : render(text, 'yyyy-MM-dd hh:mm')

/** "MM-dd", or "yyyy-MM-dd" for the format 3. */
export const renderTimeShort = (text: Text, format?: number | string) =>
  render(text, Number(format) === 3 ? 'yyyy-MM-dd' : 'MM-dd')

/**
 * The day as the number yyyyMMdd, or for "long" the minute as yyyyMMddhhmm; '' without a date.
 * Public API that no page here uses.
 */
export function renderTimeNumber(text: Text, kind?: string): number | '' {
  const digits = render(text, kind === 'long' ? 'yyyyMMddhhmm' : 'yyyyMMdd')
  return digits && Number(digits)
}

/** "yyyy-MM-dd"; a text that is no service date stays as it is. */
export const renderTime = (text: Text) =>
  text && !text.includes('/Date(') ? text : render(text, 'yyyy-MM-dd')
