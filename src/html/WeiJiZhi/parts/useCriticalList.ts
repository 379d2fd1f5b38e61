import { watch } from 'vue'
import { useList } from '@/kit/list/useList'
import { is } from '@/script/loose'
import { usePage } from '@/shell/page'
import { kinds, requestParams, type Kind, type ListParams } from './kinds'

/** The critical values of one tab, and `from`, the tab's parameters, with which an opened value can be reloaded. */
export function useCriticalList<Row>(kind: Kind) {
  const page = usePage<ListParams>()
  const { action, pageSize, countEvent, refreshEvent } = kinds[kind]
  const from = { ...page.pageParam }

  const list = useList<Row>(
    action,
    number => (!from.LeiXing && is(from.KeShiID, '') ? null : requestParams(kind, from, number)),
    { reloadOn: [refreshEvent], pageSize, endText: pageSize && '已经是最后一条信息了！' }
  )
  list.reload()
  watch(list.rows, rows => rows && page.send(countEvent, { lx: from.LeiXing, num: rows.length }))

  if (!from.LeiXing)
    page.on('changeKeShi', ({ KeShiID, KeShiMC }) => {
      Object.assign(from, { KeShiID, KeShiMC })
      list.reload()
    })
  return { list, from }
}
