import { dateToStr } from '@/script/dates'

const FIRST_YEAR = 1900

/** How many months the calendar has. Months are counted from January 1900. */
export const MONTHS = 250 * 12

export const monthOf = (day: string) =>
  (Number(day.slice(0, 4)) - FIRST_YEAR) * 12 + Number(day.slice(5, 7)) - 1

export const yearAndMonth = (month: number) => ({
  year: FIRST_YEAR + Math.floor(month / 12),
  month: (month % 12) + 1
})

/** The days of a month as "yyyy-MM-dd". */
export function daysOf(month: number): string[] {
  const last = new Date(FIRST_YEAR, month + 1, 0).getDate()
  return Array.from({ length: last }, (_, day) =>
    dateToStr(new Date(FIRST_YEAR, month, day + 1), 'yyyy-MM-dd')
  )
}

/** How many days of its week, from Sunday, come before the first of the month. */
export const daysBefore = (month: number) => new Date(FIRST_YEAR, month, 1).getDay()
