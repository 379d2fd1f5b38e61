import { computed, ref } from 'vue'
import { dayDigits } from '@/kit/report/figures'
import { GetBeforeDate, GetBeforeDateFullByDate, GetBeforeDateFullByMonth } from '@/script/dates'
import { M_toast } from '@/script/messages'
import { session } from '@/script/session'
import { actionSheet } from '@/shell/dialogs'
import type { EventWith } from '@/shell/events'
import { usePage, type Page } from '@/shell/page'
import { storage, type KeyOf } from '@/shell/storage'

/** The periods by their code `ShiJianLX`. Each ends with the report day. */
const periods = ['当天', '最近一周', '最近一个月']

export function rangeLabel(day: string, period: number): string {
  const label = (date: string) => `${date.slice(5, 7)}月${date.slice(8)}日`
  if (!period) return label(day)
  const before = period === 1 ? GetBeforeDateFullByDate(day, 7) : GetBeforeDateFullByMonth(day, 1)
  return `${label(GetBeforeDateFullByDate(before, -1))}-${label(day)}`
}

/** The day of the director's report. */
export const reportDay = () => storage.get('YZBaoBiaoDQRQ') ?? GetBeforeDate(1)

/** Request parameters for the trends and tables of the director's report. */
export const periodParams = (ShiJianLX: number) => ({
  YuanQuID: session('YuanQuID'),
  ChaXunRQ: dayDigits(reportDay()),
  ShiJianLX
})

interface ReportDay {
  /** Storage keys of the day with and without "-". */
  keys: [KeyOf<string>, KeyOf<string>]
  event: EventWith<undefined>
  /** How many days before today the latest report is. */
  delay: number
}

/** The day that a report's window shows, at first the latest. */
export function useReportDay({ keys, event, delay }: ReportDay) {
  const page = usePage()
  const day = ref('')
  function keep(next: string) {
    day.value = next
    storage.set(keys[0], next)
    storage.set(keys[1], dayDigits(next))
  }
  keep(GetBeforeDate(delay))

  function step(next: string) {
    if (next > GetBeforeDate(delay)) return M_toast('此日期报表还未生成')
    keep(next)
    page.send(event)
  }
  return { day, step, isLast: computed(() => day.value >= GetBeforeDate(delay)) }
}

/** For a report's window: the label of the period chosen in its frame. */
export function usePeriodLabel(day: () => string, first: number) {
  const period = ref(first)
  usePage().onOwn('clickDateRange', ({ typeIndex }) => {
    if (periods[typeIndex]) period.value = typeIndex
  })
  return computed(() => rangeLabel(day(), period.value))
}
export const periodButton = { text: '筛选', click: (page: Page) => page.send('chooseDateRange') }

/** For a report's frame: offers the periods when `periodButton` is tapped. */
export function onPeriodChosen(show: (period: number) => void) {
  const page = usePage()
  page.onOwn('chooseDateRange', async () => {
    const typeIndex = await actionSheet({ title: '请选择时间段', buttons: periods })
    if (typeIndex < 0 || page.closed) return
    show(typeIndex)
    page.send('clickDateRange', { typeIndex })
  })
}
