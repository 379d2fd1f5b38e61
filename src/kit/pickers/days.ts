import { getAddedDate } from '@/script/dates'

/** 0 and 7 are Sunday. */
export const getWeek = (weekday: number): string => '日一二三四五六日'[weekday] ?? ''

/** Today and the days after it as "yyyy-MM-dd". */
export const daysFromToday = (count: number) => Array.from({ length: count }, (_, day) => getAddedDate(day))
