import { addDays, atHour, dayText } from '../../dates'

/** Reads "yyyyMMdd" or "yyyy-MM-dd". */
export function parseDay(text: unknown) {
  const digits = String(text).replaceAll('-', '')
  return new Date(Number(digits.slice(0, 4)), Number(digits.slice(4, 6)) - 1, Number(digits.slice(6, 8)))
}

export function daysBetween(firstDay: Date, lastDay: Date) {
  const days = []
  for (let day = atHour(firstDay, 0); day <= lastDay; day = addDays(day, 1)) days.push(day)
  return days
}

/** `month` counts from 0; -1 is December of the year before. */
export const daysOfMonth = (year: number, month: number) =>
  daysBetween(new Date(year, month), new Date(year, month + 1, 0))

/** The days up to `lastDay`: for 0 only that day, for 1 a week, for 2 a month. */
export function daysOfPeriod(lastDay: Date, periodCode: unknown) {
  if (Number(periodCode) < 2) return daysBetween(addDays(lastDay, Number(periodCode) * -6), lastDay)
  const daysOfPreviousMonth = daysOfMonth(lastDay.getFullYear(), lastDay.getMonth() - 1)
  return daysBetween(
    addDays(daysOfPreviousMonth[lastDay.getDate() - 1] ?? daysOfPreviousMonth.at(-1)!, 1),
    lastDay
  )
}

/** The same days of the week, a year before. */
export const daysOneYearBefore = (days: Date[]) => days.map(day => addDays(day, -364))

export const isSameDay = (one: Date, other: Date) => dayText(one) === dayText(other)
