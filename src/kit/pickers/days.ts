import { ref, watch } from 'vue'
import { getAddedDate, getCurrentDate } from '@/script/dates'
import { usePage } from '@/shell/page'
import { reloadPage } from '@/shell/windows'

/** 0 and 7 are Sunday. */
export const getWeek = (weekday: number): string => '日一二三四五六日'[weekday] ?? ''

/** Today and the days after it as "yyyy-MM-dd". */
export const daysFromToday = (dayCount: number) =>
  Array.from({ length: dayCount }, (_, day) => getAddedDate(day))

/**
 * `daysFromToday` for a window that books one of these days. Once the chosen day is past, the window reloads, so
 * that nobody books for yesterday.
 */
export function useDaysFromToday(dayCount: number) {
  const page = usePage()
  const days = daysFromToday(dayCount)
  const chosenIndex = ref(0)
  watch(
    () => page.visible && days[chosenIndex.value] < getCurrentDate(),
    isPast => isPast && reloadPage(page.windowName)
  )
  return { days, chosenIndex }
}
