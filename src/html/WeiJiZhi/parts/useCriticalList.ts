import { watch } from 'vue'
import { useList } from '@/kit/list/useList'
import { equals } from '@/script/serviceValue'
import { usePage } from '@/shell/page'
import { listConfigByKind, toRequestParams, type ValueKind, type ListParams } from './kinds'

/** The critical values of one tab, and its `listParams`, with which an opened value can be reloaded. */
export function useCriticalList<Row>(valueKind: ValueKind) {
  const page = usePage<ListParams>()
  const { action: listAction, pageSize, countEvent, refreshEvent } = listConfigByKind[valueKind]
  const listParams = { ...page.pageParam }

  const list = useList<Row>(
    listAction,
    pageNumber =>
      !listParams.LeiXing && equals(listParams.KeShiID, '')
        ? null
        : toRequestParams(valueKind, listParams, pageNumber),
    {
      reloadOn: [refreshEvent],
      // Only an empty page is the last: a page from which the service has left a value out is short too.
      pageSize: pageSize ? 0 : undefined,
      endText: pageSize && '已经是最后一条信息了！'
    }
  )
  list.reload()
  watch(list.rows, rows => rows && page.send(countEvent, { lx: listParams.LeiXing, num: rows.length }))

  if (!listParams.LeiXing)
    page.on('changeKeShi', ({ KeShiID, KeShiMC }) => {
      Object.assign(listParams, { KeShiID, KeShiMC })
      list.reload()
    })
  return { list, listParams }
}
