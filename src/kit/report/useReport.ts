import { computed, reactive } from 'vue'
import type { ActionKey } from '@/script/actions'
import { getCurrentDate } from '@/script/dates'
import type { ReportFigures } from '@/script/rows/reports'
import type { EventName } from '@/shell/events'
import { useList } from '../list/useList'

interface ReportOptions<Row> {
  reloadOn?: EventName[]
  /** Rows to begin with, instead of a request. */
  sampleRows?: Row[]
  /** Makes rows from records whose position tells what they are, such as one for each period. */
  rowsOf?: (records: any[]) => Row[]
}

export interface Report<Row = ReportFigures> {
  /** undefined while the rows for another choice load. */
  rows: Row[] | undefined
  /** For an answer that is one record. */
  firstRow: Row | undefined
  failed: boolean
  /** As in `List`. */
  missingNumberText: string | undefined
  markRendered(): void
  reload(): void
}

/** The figures of an action, requested at once; `params` is that of `useList`. */
export function useReport<Row = ReportFigures>(
  action: ActionKey,
  params: () => unknown,
  { reloadOn, sampleRows, rowsOf }: ReportOptions<Row> = {}
): Report<Row> {
  const list = useList<Row>(action, params, {
    mayBeSingleRow: true,
    reloadOn,
    rowsOf,
    // Figures disappear when their day ends, even if the new ones come late or not at all.
    getRequestInfo: getCurrentDate
  })
  list.reloadDaily()
  if (sampleRows) list.changeRows(() => sampleRows)
  else list.reload()
  const { rows } = list
  return reactive({
    rows,
    firstRow: computed(() => rows.value?.[0]),
    failed: computed(() => list.failed.value && !list.loading.value),
    missingNumberText: list.missingNumberText,
    markRendered: list.markRendered,
    reload: list.reload
  })
}
