import { computed } from 'vue'
import { personParams } from '@/kit/list/personParams'
import { useList } from '@/kit/list/useList'
import type { EarlierVisit, VisitDetailRow } from '@/script/rows/visit'
import { usePage } from '@/shell/page'

/** The earlier visit that the page was opened for, and its sections once loaded. */
export function useVisitDetail() {
  const visit = usePage<{ mess: EarlierVisit }>().pageParam.mess
  const { rows, failed, reload } = useList<VisitDetailRow>('GetJiuZhenDJ', () =>
    personParams({ JiuZhenID: visit.JiuZhenID })
  )
  reload()
  return { visit, detail: computed(() => rows.value && (rows.value[0] ?? {})), failed, reload }
}
