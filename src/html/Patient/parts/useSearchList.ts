import { computed } from 'vue'
import { useList } from '@/kit/list/useList'
import type { ActionKey } from '@/script/actions'
import type { EventNameWith } from '@/shell/events'
import { usePage } from '@/shell/page'

/**
 * A list of the rows that an action finds for the `keywords` of an event, and `emptyText`, the text to show if there
 * are none. Without keywords, no request is sent.
 */
export function useSearchList<Row>(
  eventName: EventNameWith<{ keywords: string }>,
  action: ActionKey,
  toParams: (keywords: string) => unknown
) {
  let searchedText = ''
  const list = useList<Row>(action, () => (searchedText ? toParams(searchedText) : null))
  usePage().on(eventName, ({ keywords }) => {
    searchedText = keywords
    list.reload()
  })
  list.reload()
  return { list, emptyText: computed(() => (list.isSkipped.value ? '请先搜索患者' : undefined)) }
}
