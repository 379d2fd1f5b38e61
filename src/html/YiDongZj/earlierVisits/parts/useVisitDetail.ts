import { shallowRef } from 'vue'
import { useService } from '@/script/api'
import type { EarlierVisit, VisitDetailRow } from '@/script/rows/visit'
import { usePage } from '@/shell/page'

/** The earlier visit that the page was opened for, and its sections once they are there. */
export function useVisitDetail() {
  const visit = usePage<{ mess: EarlierVisit }>().pageParam.mess
  const detail = shallowRef<VisitDetailRow>()
  useService()
    .postList<VisitDetailRow>('GetJiuZhenDJ', { JiuZhenID: visit.JiuZhenID }, { isProgress: true })
    .then(rows => (detail.value = rows && (rows[0] ?? {})))
  return { visit, detail }
}
