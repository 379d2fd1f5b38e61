import { ref, shallowRef } from 'vue'
import type { LabResultRow } from '@/script/rows/labs'
import { usePage } from '@/shell/page'
import type { LabReportParams } from './labReport'

/** The report that a frame of `LabReportWindow` shows. It follows the window's steps, but not while it loads. */
export function useLabReport(ask: (report: LabReportParams) => Promise<LabResultRow[] | undefined>) {
  const page = usePage<LabReportParams>()
  const report = shallowRef(page.pageParam)
  /** undefined while loading and after a failure. */
  const rows = shallowRef<LabResultRow[]>()
  const isLoading = ref(false)
  page.countsAsSeen(() => rows.value?.length)

  async function load() {
    isLoading.value = true
    rows.value = undefined
    page.showProgress({ modal: false })
    rows.value = await ask(report.value)
    isLoading.value = false
  }
  load()

  page.onOwn('updateJianYanInfo', next => {
    if (isLoading.value) return
    report.value = next
    page.send('updateJianYanTitle', { jianYanMc: next.jianYanMc, index: next.index })
    page.element.scrollTop = 0
    load()
  })

  const openTrend = (tapped: LabResultRow, params: object) =>
    page.openFrame({
      page: './JianYanQst',
      pageParam: { ...params, tapped },
      bgColor: 'transparent',
      reload: true
    })

  return { report, rows, isLoading, load, openTrend }
}
