import { computed, reactive } from 'vue'
import type { ActionKey } from '@/script/actions'
import type { Figures } from '@/script/rows/reports'
import { usePage } from '@/shell/page'
import { useList } from '../list/useList'

interface ReportOptions<Row> {
  reloadOn?: string[]
  /** Shown in place of a first answer. */
  sample?: Row[]
}

export interface Report<Row = Figures> {
  /** undefined while they are on their way, so that they never stand under the label of another choice. */
  rows: Row[] | undefined
  /** Of an answer that is one record. */
  first: Row | undefined
  failed: boolean
  reload(): void
}

/** The figures of an action, asked for at once; `params` is that of `useList`. */
export function useReport<Row = Figures>(
  action: ActionKey,
  params: () => unknown,
  { reloadOn, sample }: ReportOptions<Row> = {}
): Report<Row> {
  const list = useList<Row>(action, params, { isProgress: true, mayBeBare: true, reloadOn })
  if (sample) list.change(() => sample)
  else list.reload()
  usePage().send('reportOpened')
  const rows = computed(() => (list.loading.value ? undefined : list.rows.value))
  return reactive({
    rows,
    first: computed(() => rows.value?.[0]),
    failed: computed(() => list.failed.value && !list.loading.value),
    reload: list.reload
  })
}

/** For the window of a report: a choice made while its frame was still loading is sent again once that listens. */
export function repeatForLateFrame(event: string) {
  const page = usePage()
  let missed: unknown
  page.onOwn(event, choice => (missed = choice))
  page.onOwn('reportOpened', () => missed && page.send(event, missed))
}
