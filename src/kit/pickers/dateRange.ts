import { reactive } from 'vue'
import { GetBeforeDate, getCurrentDate } from '@/script/dates'
import { usePage } from '@/shell/page'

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

/** The range of a page, which takes every range that is chosen while the page is open. */
export function useDateRange(first: DateRange): DateRange {
  const range = reactive({ ...first })
  usePage().on<DateRange>('changeTime', chosen => Object.assign(range, chosen))
  return range
}

/** The same for the frame of a list, whose window hands it the first range. */
export function useListRange(): DateRange {
  const { KaiShiSJ, JieShuSJ } = usePage<{ KaiShiSJ: string; JieShuSJ: string }>().pageParam
  return useDateRange({ startTime: KaiShiSJ, endTime: JieShuSJ })
}

/** What speaks against a range; `lastDay` is the last one that may be chosen. */
export function rangeProblem({ startTime, endTime }: DateRange, lastDay = '9999'): string | undefined {
  if (endTime > lastDay) return `截止时间必须小于等于${lastDay}`
  if (!startTime) return '请选择开始时间'
  if (!endTime) return '请选择结束时间'
  if (endTime < startTime) return '开始时间不能晚于结束时间'
}
