import { computed, reactive } from 'vue'
import type { ActionKey } from '@/script/actions'
import { getCurrentDate } from '@/script/dates'
import type { Figures } from '@/script/rows/reports'
import { useList } from '../list/useList'

interface ReportOptions<Row> {
  reloadOn?: string[]
  /** Shown in place of a first answer. */
  sample?: Row[]
  /** Makes the rows of an answer whose records count by their places. */
  rowsOf?: (records: any[]) => Row[]
}

export interface Report<Row = Figures> {
  /** undefined while those of another choice are on their way. */
  rows: Row[] | undefined
  /** Of an answer that is one record. */
  first: Row | undefined
  failed: boolean
  saysLoading(): void
  reload(): void
}

/** The figures of an action, asked for at once; `params` is that of `useList`. */
export function useReport<Row = Figures>(
  action: ActionKey,
  params: () => unknown,
  { reloadOn, sample, rowsOf }: ReportOptions<Row> = {}
): Report<Row> {
  const list = useList<Row>(action, params, {
    mayBeBare: true,
    reloadOn,
    rowsOf,
    // Figures go with their day, though the new ones come late or not at all.
    about: getCurrentDate
  })
  list.renewsDaily()
  if (sample) list.change(() => sample)
  else list.reload()
  const { rows } = list
  return reactive({
    rows,
    first: computed(() => rows.value?.[0]),
    failed: computed(() => list.failed.value && !list.loading.value),
    saysLoading: list.saysLoading,
    reload: list.reload
  })
}
