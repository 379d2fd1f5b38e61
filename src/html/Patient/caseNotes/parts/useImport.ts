import { shallowRef } from 'vue'
import { usePatient } from '@/kit/patientContext'
import { latest } from '@/script/latest'
import type { Loose } from '@/script/loose'
import { usePage } from '@/shell/page'
import { answerEditor } from './answers'

/**
 * What the pages that import into a note have in common: the note's patient, and the document that is shown with
 * its content. Loaded content is cached if `canCache` allows it.
 */
export function useImport<Row extends object, Content>(
  load: (row: Row) => Promise<Content | undefined>,
  canCache: (content: Content) => unknown = () => true
) {
  const page = usePage<{ BingRenID?: Loose; editor?: string }>()
  const BingRenID = page.pageParam.BingRenID ?? usePatient().病人ID
  const cache = new Map<Row, Content>()
  const contentOf = latest(async (row: Row) => cache.get(row) ?? load(row))
  /** One ref for both, so that the content on show always belongs to the marked row. */
  const shown = shallowRef<{ row: Row; content: Content }>()

  async function choose(row: Row) {
    const content = await contentOf(row)
    if (content === undefined) return
    if (canCache(content)) cache.set(row, content)
    shown.value = { row, content }
  }

  const finish = (key: string) => answerEditor(page, 'AppendBingLiNR', { key })
  return { BingRenID, shown, choose, finish }
}
