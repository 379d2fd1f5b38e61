import { reactive } from 'vue'
import { GetBeforeDate, getCurrentDate } from '@/script/dates'
import { usePage } from '@/shell/page'
import type { Window } from '@/shell/windows'
import { onNextDay } from '../list/onNextDay'

/** Two days as "yyyy-MM-dd". */
export interface DateRange {
  startTime: string
  endTime: string
}

export const monthToToday = (): DateRange => ({
  startTime: `${getCurrentDate().slice(0, 8)}01`,
  endTime: getCurrentDate()
})

/** Both ends counted in days before today; a day to come has a negative number. */
export const daysBeforeToday = (start: number, end = start): DateRange => ({
  startTime: GetBeforeDate(start),
  endTime: GetBeforeDate(end)
})

const ranges = new WeakMap<Window, DateRange>()

/**
 * The range of a window, which its frames share. `tell` says what it is today. On the next day its last day moves on,
 * unless the user has chosen another; its first stays, so that an open list loses nobody at midnight.
 */
export function useDateRange(
  tell: () => DateRange,
  /** Figures of as many days as before: the first day moves on as well. */
  { keepsLength = false, onMoved = () => {} } = {}
): DateRange {
  const page = usePage()
  const ofWindow = page.frame && ranges.get(page.host)
  if (ofWindow) return ofWindow
  let told = tell()
  const range = reactive({ ...told })
  page.on<DateRange>('changeTime', next => Object.assign(range, next))
  onNextDay(() => {
    const now = tell()
    if (range.endTime === told.endTime) {
      if (keepsLength && range.startTime === told.startTime) range.startTime = now.startTime
      range.endTime = now.endTime
    }
    told = now
    onMoved()
  })
  ranges.set(page.host, range)
  return range
}

/** The same for the frame of a list, whose window hands it the first range. */
export function useListRange(): DateRange {
  const { KaiShiSJ, JieShuSJ } = usePage<{ KaiShiSJ: string; JieShuSJ: string }>().pageParam
  return useDateRange(() => ({ startTime: KaiShiSJ, endTime: JieShuSJ }))
}

/** What speaks against a range; `lastDay` is the last one that may be chosen. */
export function rangeProblem({ startTime, endTime }: DateRange, lastDay = '9999'): string | undefined {
  if (endTime > lastDay) return `截止时间必须小于等于${lastDay}`
  if (!startTime) return '请选择开始时间'
  if (!endTime) return '请选择结束时间'
  if (endTime < startTime) return '开始时间不能晚于结束时间'
}
