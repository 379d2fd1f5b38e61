import { addDays, atHour, dayText } from '../../dates'

/** Reads "yyyyMMdd" or "yyyy-MM-dd". */
export function dayOf(text: unknown) {
  const digits = String(text).replaceAll('-', '')
  return new Date(Number(digits.slice(0, 4)), Number(digits.slice(4, 6)) - 1, Number(digits.slice(6, 8)))
}

export function daysBetween(first: Date, last: Date) {
  const days = []
  for (let day = atHour(first, 0); day <= last; day = addDays(day, 1)) days.push(day)
  return days
}

/** `month` counts from 0; -1 is December of the year before. */
export const daysOfMonth = (year: number, month: number) =>
  daysBetween(new Date(year, month), new Date(year, month + 1, 0))

/** The days up to `last`: for 0 only that day, for 1 a week, for 2 a month. */
export function daysOfPeriod(last: Date, period: unknown) {
  if (Number(period) < 2) return daysBetween(addDays(last, Number(period) * -6), last)
  const monthBefore = daysOfMonth(last.getFullYear(), last.getMonth() - 1)
  return daysBetween(addDays(monthBefore[last.getDate() - 1] ?? monthBefore.at(-1)!, 1), last)
}

/** The same days of the week, a year before. */
export const yearBefore = (days: Date[]) => days.map(day => addDays(day, -364))

export const isSameDay = (one: Date, other: Date) => dayText(one) === dayText(other)
