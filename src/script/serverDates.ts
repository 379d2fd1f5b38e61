import { dateToStr, strToDate } from './dates'
import type { ServerDateText } from './rows/envelope'

type DateText = ServerDateText | null | undefined

/**
 * For dates before 1901, browsers use solar time (Shanghai: UTC+8:05:43), but the service uses clock time. It writes
 * "no end" as midnight of 1900-01-01, which must stay midnight.
 */
function toLocalDate(milliseconds: number): Date {
  const date = new Date(milliseconds)
  if (date.getFullYear() > 1900) return date
  const shiftedDate = new Date(milliseconds - new Date(2000, 0).getTimezoneOffset() * 60_000)
  date.setFullYear(shiftedDate.getUTCFullYear(), shiftedDate.getUTCMonth(), shiftedDate.getUTCDate())
  date.setHours(shiftedDate.getUTCHours(), shiftedDate.getUTCMinutes())
  return date
}

/** Parses a date of the service. Only the milliseconds count; the time zone after them is ignored. */
export function parseServerDate(text: string): Date {
  const match = /^(?:\/Date\()?(-?\d+)(?:[+-]\d*)?(?:\)\/)?$/.exec(text.trim())
  return match ? toLocalDate(Number(match[1])) : strToDate(text)
}

/**
 * Where there is no time, the service may send midnight of 1900-01-01, or the last date that its database can hold:
 * 2079-06-06, 2099-12-31 or 9999-12-31.
 */
export function isRealTime(text: DateText | number) {
  const year = text ? parseServerDate(String(text)).getFullYear() : 0
  return !(year <= 1900 || year >= 2079)
}

const formatDateText = (text: DateText, pattern: string) =>
  text ? dateToStr(parseServerDate(String(text)), pattern) : ''
export { formatDateText as formatServerDate }

/** "yyyy-MM-dd hh:mm"; a text that is no service date stays as it is. */
export const renderTimeLong = (text: DateText) =>
  text && !text.includes('/Date(') ? text : formatDateText(text, 'yyyy-MM-dd hh:mm')

/** "MM-dd", or "yyyy-MM-dd" for the format 3. */
export const renderTimeShort = (text: DateText, format?: number | string) =>
  formatDateText(text, Number(format) === 3 ? 'yyyy-MM-dd' : 'MM-dd')

/**
 * The day as the number yyyyMMdd, or for "long" the minute as yyyyMMddhhmm; '' without a date.
 * Public API that no page here uses.
 */
export function renderTimeNumber(text: DateText, precision?: string): number | '' {
  const digits = formatDateText(text, precision === 'long' ? 'yyyyMMddhhmm' : 'yyyyMMdd')
  return digits && Number(digits)
}

/** "yyyy-MM-dd"; a text that is no service date stays as it is. */
export const renderTime = (text: DateText) =>
  text && !text.includes('/Date(') ? text : formatDateText(text, 'yyyy-MM-dd')
