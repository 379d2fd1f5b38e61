import { ref, shallowRef } from 'vue'
import type { LabResultRow } from '@/script/rows/labs'
import { usePage } from '@/shell/page'
import type { LabReportParams } from './labReport'

/** Shown for a report without results. Cultures and reports that aren't released yet are answered without any. */
export const noResultsText = '这里没有可显示的结果，不代表阴性。培养等报告请在检验系统中查看'

/** The report that a frame of `LabReportWindow` shows. It follows the window's steps, but not while it loads. */
export function useLabReport(loadRows: (report: LabReportParams) => Promise<LabResultRow[] | undefined>) {
  const page = usePage<LabReportParams>()
  const report = shallowRef(page.pageParam)
  /** undefined while loading and after a failure. */
  const rows = shallowRef<LabResultRow[]>()
  const isLoading = ref(false)
  page.markSeenWhen(() => rows.value?.length)

  async function loadResults() {
    isLoading.value = true
    rows.value = undefined
    page.showProgress({ modal: false })
    rows.value = await loadRows(report.value)
    isLoading.value = false
  }
  loadResults()

  page.onSameWindow('updateJianYanInfo', nextReport => {
    if (isLoading.value) return
    report.value = nextReport
    page.send('updateJianYanTitle', { jianYanMc: nextReport.jianYanMc, index: nextReport.index })
    page.element.scrollTop = 0
    loadResults()
  })

  const openTrend = (tappedRow: LabResultRow, params: object) =>
    page.openFrame({
      page: './JianYanQst',
      pageParam: { ...params, tapped: tappedRow },
      bgColor: 'transparent',
      reload: true
    })

  return { report, rows, isLoading, load: loadResults, openTrend }
}
