import { watch } from 'vue'
import { getAddedDate, getCurrentDate } from '@/script/dates'
import { usePage } from '@/shell/page'
import { reloadPage } from '@/shell/windows'

/** 0 and 7 are Sunday. */
export const getWeek = (weekday: number): string => '日一二三四五六日'[weekday] ?? ''

/** Today and the days after it as "yyyy-MM-dd". */
export const daysFromToday = (count: number) => Array.from({ length: count }, (_, day) => getAddedDate(day))

/** The same for the window in which they are booked. Seen on a later day it starts afresh: nobody books for yesterday. */
export function useDaysFromToday(count: number): string[] {
  const page = usePage()
  const days = daysFromToday(count)
  watch(
    () => page.visible && getCurrentDate() !== days[0],
    isPast => isPast && reloadPage(page.window)
  )
  return days
}
