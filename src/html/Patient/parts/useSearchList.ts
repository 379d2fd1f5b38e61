import { computed } from 'vue'
import { useList } from '@/kit/list/useList'
import type { ActionKey } from '@/script/actions'
import { usePage } from '@/shell/page'

/**
 * What an action finds for the `keywords` of an event, and the text for no rows; without keywords nothing is asked and
 * nothing listed.
 */
export function useSearchList<Row>(event: string, action: ActionKey, params: (keywords: string) => unknown) {
  let sought = ''
  const list = useList<Row>(action, () => (sought ? params(sought) : null))
  usePage().on<{ keywords: string }>(event, ({ keywords }) => {
    sought = keywords
    list.reload()
  })
  list.reload()
  return { list, empty: computed(() => (list.isUnasked.value ? '请先搜索患者' : undefined)) }
}
