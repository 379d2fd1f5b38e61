import { computed, ref } from 'vue'
import { dayDigits } from '@/kit/report/figures'
import { GetBeforeDate, GetBeforeDateFullByDate, GetBeforeDateFullByMonth } from '@/script/dates'
import { M_toast } from '@/script/messages'
import { session } from '@/script/session'
import { actionSheet } from '@/shell/dialogs'
import { usePage, type Page } from '@/shell/page'
import { storage } from '@/shell/storage'

/** By their code `ShiJianLX`; each ends with the report day. */
const periods = ['当天', '最近一周', '最近一个月']

export function rangeLabel(day: string, period: number): string {
  const label = (date: string) => `${date.slice(5, 7)}月${date.slice(8)}日`
  if (!period) return label(day)
  const before = period === 1 ? GetBeforeDateFullByDate(day, 7) : GetBeforeDateFullByMonth(day, 1)
  return `${label(GetBeforeDateFullByDate(before, -1))}-${label(day)}`
}

/** The day of the director's report. */
export const reportDay = (): string => storage.get('YZBaoBiaoDQRQ') ?? GetBeforeDate(1)

/** What the trends and tables of that report ask for. */
export const askedPeriod = (ShiJianLX: number) => ({
  YuanQuID: session('YuanQuID'),
  ChaXunRQ: dayDigits(reportDay()),
  ShiJianLX
})

interface ReportDay {
  /** Storage keys of the day with and without "-". */
  keys: [string, string]
  event: string
  /** How many days before today the latest report is. */
  delay: number
}

/** The day of a report's window, which begins with the latest. */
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

/** The window's part in choosing a period: its button, and the label of what its frame has chosen. */
export function usePeriodLabel(day: () => string, first: number) {
  const period = ref(first)
  usePage().onOwn<{ typeIndex: number }>('clickDateRange', ({ typeIndex }) => {
    if (periods[typeIndex]) period.value = typeIndex
  })
  return computed(() => rangeLabel(day(), period.value))
}
export const periodButton = { text: '筛选', click: (page: Page) => page.send('chooseDateRange') }

/** The frame's part: it offers the periods when its window asks. */
export function onPeriodChosen(show: (period: number) => void) {
  const page = usePage()
  page.onOwn('chooseDateRange', async () => {
    const typeIndex = await actionSheet({ title: '请选择时间段', buttons: periods })
    if (typeIndex < 0 || page.closed) return
    show(typeIndex)
    page.send('clickDateRange', { typeIndex })
  })
}
