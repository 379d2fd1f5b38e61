import { computed } from 'vue'
import { useList } from '@/kit/list/useList'
import type { ActionKey } from '@/script/actions'
import type { EventWith } from '@/shell/events'
import { usePage } from '@/shell/page'

/**
 * A list of the rows that an action finds for the `keywords` of an event, and `empty`, the text to show if there are
 * none. Without keywords, no request is sent.
 */
export function useSearchList<Row>(
  event: EventWith<{ keywords: string }>,
  action: ActionKey,
  params: (keywords: string) => unknown
) {
  let sought = ''
  const list = useList<Row>(action, () => (sought ? params(sought) : null))
  usePage().on(event, ({ keywords }) => {
    sought = keywords
    list.reload()
  })
  list.reload()
  return { list, empty: computed(() => (list.isSkipped.value ? '请先搜索患者' : undefined)) }
}
