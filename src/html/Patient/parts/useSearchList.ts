import { useList } from '@/kit/list/useList'
import type { ActionKey } from '@/script/actions'
import { usePage } from '@/shell/page'

/** What an action finds for the `keywords` of an event; without any, nothing is asked and nothing listed. */
export function useSearchList<Row>(event: string, action: ActionKey, params: (keywords: string) => unknown) {
  let sought = ''
  const list = useList<Row>(action, () => (sought ? params(sought) : null), { isProgress: true })
  usePage().on<{ keywords: string }>(event, ({ keywords }) => {
    sought = keywords.trim()
    list.reload()
  })
  list.reload()
  return list
}
