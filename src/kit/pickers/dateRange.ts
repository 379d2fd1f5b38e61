import { reactive } from 'vue'
import { GetBeforeDate, getCurrentDate } from '@/script/dates'
import { usePage } from '@/shell/page'
import type { Window } from '@/shell/windows'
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
export const daysBeforeToday = (start: number, end = start): DateRange => ({
  startTime: GetBeforeDate(start),
  endTime: GetBeforeDate(end)
})

const ranges = new WeakMap<Window, DateRange>()

/**
 * The date range of a window, which its frames share. It begins with `usual()`. After midnight its last day moves
 * on, unless the user has chosen another. Its first day stays, so that no row disappears from an open list.
 */
export function useDateRange(
  usual: () => DateRange,
  /** `keepsLength`: the first day moves on too, so that figures always cover as many days. */
  { keepsLength = false, onMoved = () => {} } = {}
): DateRange {
  const page = usePage()
  const shared = page.frame && ranges.get(page.host)
  if (shared) return shared
  let previous = usual()
  const range = reactive({ ...previous })
  page.on('changeTime', next => Object.assign(range, next))
  onNextDay(() => {
    const current = usual()
    if (range.endTime === previous.endTime) {
      if (keepsLength && range.startTime === previous.startTime) range.startTime = current.startTime
      range.endTime = current.endTime
    }
    previous = current
    onMoved()
  })
  ranges.set(page.host, range)
  return range
}

/** `useDateRange` for the frame of a list, which gets its first range as parameters. */
export function useListRange(): DateRange {
  const { KaiShiSJ, JieShuSJ } = usePage<{ KaiShiSJ: string; JieShuSJ: string }>().pageParam
  return useDateRange(() => ({ startTime: KaiShiSJ, endTime: JieShuSJ }))
}

/** The message for an invalid range. `lastDay` is the last one that may be chosen. */
export function rangeProblem({ startTime, endTime }: DateRange, lastDay = '9999'): string | undefined {
  if (endTime > lastDay) return `截止时间必须小于等于${lastDay}`
  if (!startTime) return '请选择开始时间'
  if (!endTime) return '请选择结束时间'
  if (endTime < startTime) return '开始时间不能晚于结束时间'
}
