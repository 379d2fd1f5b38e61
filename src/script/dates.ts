import { today } from '@/shell/system'

const twoDigits = (number: number) => String(number).padStart(2, '0')

/** Letters of a pattern in the order in which they are replaced. */
const patternParts: [RegExp, (date: Date) => number][] = [
  [/M+/, date => date.getMonth() + 1],
  [/d+/, date => date.getDate()],
  [/h+/, date => date.getHours()],
  [/m+/, date => date.getMinutes()],
  [/s+/, date => date.getSeconds()],
  [/q+/, date => Math.floor(date.getMonth() / 3) + 1]
]

/**
 * A date as text: y year, M month, d day, h hour (0 to 23), m minute, s second, q quarter, S milliseconds.
 * A single letter gives the bare number, more letters two digits; only the first run of a letter counts.
 */
export function dateToStr(date: Date, pattern: string): string {
  if (!date || isNaN(date.getTime())) return ''
  let text = pattern.replace(/y+/, letterRun => String(date.getFullYear()).slice(-letterRun.length))
  for (const [letterPattern, partOf] of patternParts)
    text = text.replace(letterPattern, letterRun =>
      letterRun.length > 1 ? twoDigits(partOf(date)) : String(partOf(date))
    )
  return text.replace('S', String(date.getMilliseconds()))
}
export { dateToStr as M_dateToStr }

const dayPattern = 'yyyy-MM-dd'

/** The date of "yyyy-MM-dd", with or without a time of day; an invalid date for any other text. */
export function strToDate(text: string): Date {
  const match = /^(\d+)[-/](\d+)[-/](\d+)(?:[ T]+(\d+):(\d+)(?::(\d+))?)?/.exec(String(text).trim())
  if (!match) return new Date(NaN)
  const [year, month, day, hour = 0, minute = 0, second = 0] = match.slice(1).map(part => Number(part ?? 0))
  return new Date(year, month - 1, day, hour, minute, second)
}

const daysAfter = (day: Date, days: number) =>
  new Date(day.getFullYear(), day.getMonth(), day.getDate() + days)
const toDate = (day: Date | string) => (typeof day === 'string' ? strToDate(day) : day)

/** The present time. Also reads `today`, so that what a page computes from the date updates on the next day. */
const reactiveNow = () => (today.value, new Date())

export const getAddedDate = (days: number) => dateToStr(daysAfter(reactiveNow(), days), dayPattern)
/** The weekday, 0 Sunday to 6 Saturday. Public API that no page here uses. */
export const getAddedWeek = (days: number) => daysAfter(new Date(), days).getDay()
export const GetBeforeDate = (days: number) => getAddedDate(-days)

export const GetBeforeDateFullByDate = (day: Date | string, days: number) =>
  dateToStr(daysAfter(toDate(day), -days), dayPattern)
/** The day some days earlier, as "MM-dd". */
export const GetBeforeDateByDate = (day: Date | string, days: number) =>
  dateToStr(daysAfter(toDate(day), -days), 'MM-dd')

/** The same day of an earlier month, or the last day of a month that is too short. */
export function GetBeforeDateFullByMonth(day: Date | string, months: number): string {
  const date = toDate(day)
  const earlierDay = new Date(date.getFullYear(), date.getMonth() - months + 1, 0)
  if (date.getDate() < earlierDay.getDate()) earlierDay.setDate(date.getDate())
  return dateToStr(earlierDay, dayPattern)
}

export const getCurrentDate = (short = false) => dateToStr(reactiveNow(), short ? 'MM-dd' : dayPattern)
/** Public API that no page here uses. */
export const getNowFormatDate = () => getCurrentDate()
export const getCurrentTime = () => dateToStr(new Date(), 'yyyy-MM-dd hh:mm:ss')

/** "MM-dd" of a date text for the type "Md", else ''. */
export const getFormatedDate = (text: string, type: string) =>
  type === 'Md' ? text.split(' ')[0].split('-').slice(1, 3).join('-') : ''
