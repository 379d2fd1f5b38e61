import { dateToStr } from '@/script/dates'

const FIRST_YEAR = 1900

/** How many months the calendar has. Months are counted from January 1900. */
export const MONTH_COUNT = 250 * 12

export const monthIndexOf = (day: string) =>
  (Number(day.slice(0, 4)) - FIRST_YEAR) * 12 + Number(day.slice(5, 7)) - 1

export const yearAndMonthOf = (monthIndex: number) => ({
  year: FIRST_YEAR + Math.floor(monthIndex / 12),
  month: (monthIndex % 12) + 1
})

/** The days of a month as "yyyy-MM-dd". */
export function daysOf(monthIndex: number): string[] {
  const dayCount = new Date(FIRST_YEAR, monthIndex + 1, 0).getDate()
  return Array.from({ length: dayCount }, (_, day) =>
    dateToStr(new Date(FIRST_YEAR, monthIndex, day + 1), 'yyyy-MM-dd')
  )
}

/** How many days of its week, from Sunday, come before the first of the month. */
export const blankDaysBefore = (monthIndex: number) => new Date(FIRST_YEAR, monthIndex, 1).getDay()
