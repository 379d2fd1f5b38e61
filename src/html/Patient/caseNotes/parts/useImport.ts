import { shallowRef } from 'vue'
import { latestOnly } from '@/script/latestOnly'
import type { ServiceValue } from '@/script/serviceValue'
import { usePage } from '@/shell/page'
import { answerEditor } from './answers'

/**
 * What the pages that import into a note have in common: the note's patient, and the document that is shown with
 * its content. Loaded content is cached if `canCache` allows it.
 */
export function useImport<Row extends object, Content>(
  loadContent: (row: Row) => Promise<Content | undefined>,
  canCache: (content: Content) => unknown = () => true
) {
  const page = usePage<{ BingRenID?: ServiceValue; editor?: string }>()
  const { BingRenID } = page.pageParam
  const cache = new Map<Row, Content>()
  const getContent = latestOnly(async (row: Row) => cache.get(row) ?? loadContent(row))
  /** One ref for both, so that the content on show always belongs to the marked row. */
  const shownDocument = shallowRef<{ row: Row; content: Content }>()

  async function showDocument(row: Row) {
    const content = await getContent(row)
    if (content === undefined) return
    if (canCache(content)) cache.set(row, content)
    shownDocument.value = { row, content }
  }

  const sendToEditor = (markup: string) => answerEditor(page, 'AppendBingLiNR', { key: markup })
  return { BingRenID, shownDocument, showDocument, sendToEditor }
}
