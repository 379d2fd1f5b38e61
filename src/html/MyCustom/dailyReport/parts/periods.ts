import { computed, ref } from 'vue'
import { dayDigits } from '@/kit/report/figures'
import { GetBeforeDate, GetBeforeDateFullByDate, GetBeforeDateFullByMonth } from '@/script/dates'
import { M_toast } from '@/script/messages'
import { session } from '@/script/session'
import { showActionSheet } from '@/shell/dialogs'
import type { EventNameWith } from '@/shell/events'
import { usePage, type Page } from '@/shell/page'
import { storage, type StorageKeyOf } from '@/shell/storage'

/** The periods by their code `ShiJianLX`. Each ends with the report day. */
const periodNames = ['当天', '最近一周', '最近一个月']

export function rangeLabel(day: string, periodCode: number): string {
  const dayLabel = (date: string) => `${date.slice(5, 7)}月${date.slice(8)}日`
  if (!periodCode) return dayLabel(day)
  const dayBeforeRange = periodCode === 1 ? GetBeforeDateFullByDate(day, 7) : GetBeforeDateFullByMonth(day, 1)
  return `${dayLabel(GetBeforeDateFullByDate(dayBeforeRange, -1))}-${dayLabel(day)}`
}

export const getDirectorReportDay = () => storage.get('YZBaoBiaoDQRQ') ?? GetBeforeDate(1)

/** Request parameters for the trends and tables of the director's report. */
export const directorReportParams = (ShiJianLX: number) => ({
  YuanQuID: session('YuanQuID'),
  ChaXunRQ: dayDigits(getDirectorReportDay()),
  ShiJianLX
})

interface ReportDayOptions {
  /** Storage keys of the day with and without "-". */
  storageKeys: [StorageKeyOf<string>, StorageKeyOf<string>]
  dayChangeEventName: EventNameWith<undefined>
  /** How many days before today the latest report is. */
  delayInDays: number
}

/** The day that a report's window shows, at first the latest. */
export function useReportDay({ storageKeys, dayChangeEventName, delayInDays }: ReportDayOptions) {
  const page = usePage()
  const day = ref('')
  function storeDay(newDay: string) {
    day.value = newDay
    storage.set(storageKeys[0], newDay)
    storage.set(storageKeys[1], dayDigits(newDay))
  }
  storeDay(GetBeforeDate(delayInDays))

  function goToDay(newDay: string) {
    if (newDay > GetBeforeDate(delayInDays)) return M_toast('此日期报表还未生成')
    storeDay(newDay)
    page.send(dayChangeEventName)
  }
  return { day, goToDay, isLatestDay: computed(() => day.value >= GetBeforeDate(delayInDays)) }
}

/** For a report's window: the label of the period chosen in its frame. */
export function usePeriodLabel(getDay: () => string, initialPeriodCode: number) {
  const periodCode = ref(initialPeriodCode)
  usePage().onSameWindow('clickDateRange', ({ typeIndex }) => {
    if (periodNames[typeIndex]) periodCode.value = typeIndex
  })
  return computed(() => rangeLabel(getDay(), periodCode.value))
}
export const periodButton = { text: '筛选', click: (page: Page) => page.send('chooseDateRange') }

/** For a report's frame: offers the periods when `periodButton` is tapped. */
export function offerPeriods(onChoose: (periodCode: number) => void) {
  const page = usePage()
  page.onSameWindow('chooseDateRange', async () => {
    const typeIndex = await showActionSheet({ title: '请选择时间段', buttons: periodNames })
    if (typeIndex < 0 || page.closed) return
    onChoose(typeIndex)
    page.send('clickDateRange', { typeIndex })
  })
}
