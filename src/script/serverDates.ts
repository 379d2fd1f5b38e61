import { dateToStr, strToDate } from './dates'
import type { ServerDateText } from './rows/envelope'

type Text = ServerDateText | null | undefined

/**
 * Before 1901 the browser reckons with the sun (Shanghai: 8 h 5 min 43 s), the service with the clock.
 * Its mark for "no end" is midnight of 1900-01-01 and has to come out as such.
 */
function localTime(milliseconds: number): Date {
  const date = new Date(milliseconds)
  if (date.getFullYear() > 1900) return date
  const clock = new Date(milliseconds - new Date(2000, 0).getTimezoneOffset() * 60_000)
  date.setFullYear(clock.getUTCFullYear(), clock.getUTCMonth(), clock.getUTCDate())
  date.setHours(clock.getUTCHours(), clock.getUTCMinutes())
  return date
}

/** The instant of a service date in local time. Its zone suffix says nothing: the milliseconds do. */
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
 * Promised by name, no page uses it.
 */
export function renderTimeNumber(text: Text, kind?: string): number | '' {
  const digits = render(text, kind === 'long' ? 'yyyyMMddhhmm' : 'yyyyMMdd')
  return digits && Number(digits)
}

/** "yyyy-MM-dd"; a text that is no service date stays as it is. */
export const renderTime = (text: Text) =>
  text && !text.includes('/Date(') ? text : render(text, 'yyyy-MM-dd')
