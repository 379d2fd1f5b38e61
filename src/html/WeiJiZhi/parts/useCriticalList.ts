import { watch } from 'vue'
import { useList, type ListOptions } from '@/kit/list/useList'
import { campusOf } from '@/kit/pickers/campus'
import type { Department } from '@/kit/pickers/departments'
import type { ActionKey } from '@/script/actions'
import { is, type Loose } from '@/script/loose'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'
import { kinds, type Kind, type ListParams } from './kinds'

/** The critical values of one tab. `more` gives what the kind's request has of its own. */
export function useCriticalList<Row>(
  kind: Kind,
  action: ActionKey,
  more: (department: { KeShiMC: string }, page: number) => object,
  options?: ListOptions<Row>
) {
  const page = usePage<ListParams>()
  const { campusKey, countEvent, refreshEvent } = kinds[kind]
  const { LeiXing, KeShiID = '', KeShiMC = '' } = page.pageParam
  let department: { KeShiID: Loose; KeShiMC: string } = { KeShiID, KeShiMC }

  const list = useList<Row>(
    action,
    number =>
      !LeiXing && is(department.KeShiID, '')
        ? null
        : {
            LeiXing,
            ZhiGongGH: session('ZhiGongID'),
            KeShiID: department.KeShiID,
            ...more(department, number),
            YuanQuMC: campusOf(campusKey)
          },
    { reloadOn: [refreshEvent], ...options }
  )
  list.reload()
  watch(list.rows, rows => rows && page.send(countEvent, { lx: LeiXing, num: rows.length }))

  if (!LeiXing)
    page.on<Department>('changeKeShi', chosen => {
      department = chosen
      list.reload()
    })
  return list
}
