import { reactive } from 'vue'
import { GetBeforeDate, getCurrentDate } from '@/script/dates'
import { usePage } from '@/shell/page'
import type { AppWindow } from '@/shell/windows'
import { onNextDay } from '../list/onNextDay'

/** First and last day as "yyyy-MM-dd". */
export interface DateRange {
  startTime: string
  endTime: string
}

export const monthToToday = (): DateRange => ({
  startTime: `${getCurrentDate().slice(0, 8)}01`,
  endTime: getCurrentDate()
})

/** Both ends counted in days before today; a day to come has a negative number. */
export const rangeBeforeToday = (firstDaysAgo: number, lastDaysAgo = firstDaysAgo): DateRange => ({
  startTime: GetBeforeDate(firstDaysAgo),
  endTime: GetBeforeDate(lastDaysAgo)
})

const rangeByWindow = new WeakMap<AppWindow, DateRange>()

/**
 * The date range of a window, which its frames share. It begins with `getDefaultRange()`. After midnight its last day
 * moves on, unless the user has chosen another. Its first day stays, so that no row disappears from an open list.
 */
export function useDateRange(
  getDefaultRange: () => DateRange,
  /** `keepsLength`: the first day moves on too, so that figures always cover as many days. */
  { keepsLength = false, onNewDay = () => {} } = {}
): DateRange {
  const page = usePage()
  const sharedRange = page.frameName && rangeByWindow.get(page.hostWindow)
  if (sharedRange) return sharedRange
  let previousDefaultRange = getDefaultRange()
  const range = reactive({ ...previousDefaultRange })
  page.on('changeTime', newRange => Object.assign(range, newRange))
  onNextDay(() => {
    const newDefaultRange = getDefaultRange()
    if (range.endTime === previousDefaultRange.endTime) {
      if (keepsLength && range.startTime === previousDefaultRange.startTime)
        range.startTime = newDefaultRange.startTime
      range.endTime = newDefaultRange.endTime
    }
    previousDefaultRange = newDefaultRange
    onNewDay()
  })
  rangeByWindow.set(page.hostWindow, range)
  return range
}

/** `useDateRange` for the frame of a list, which gets its first range as parameters. */
export function useListRange(): DateRange {
  const { KaiShiSJ, JieShuSJ } = usePage<{ KaiShiSJ: string; JieShuSJ: string }>().pageParam
  return useDateRange(() => ({ startTime: KaiShiSJ, endTime: JieShuSJ }))
}

/** The message for an invalid range. `lastDay` is the last one that may be chosen. */
export function rangeProblemText({ startTime, endTime }: DateRange, lastDay = '9999'): string | undefined {
  if (endTime > lastDay) return `截止时间必须小于等于${lastDay}`
  if (!startTime) return '请选择开始时间'
  if (!endTime) return '请选择结束时间'
  if (endTime < startTime) return '开始时间不能晚于结束时间'
}
