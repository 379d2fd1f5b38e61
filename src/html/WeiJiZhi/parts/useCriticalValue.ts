import { findRow } from '@/kit/list/findRow'
import { useRenewed } from '@/kit/list/useRenewed'
import { useService } from '@/script/api'
import { is, isEmpty, type Loose } from '@/script/loose'
import { kinds, requestParams, type Kind, type ListParams } from './kinds'

/** Reloads one critical value of a list, since a colleague may have confirmed it meanwhile. */
export function useCriticalValue<Row>(kind: Kind, known: Row, from?: ListParams, index = 0) {
  const { action, id, pageSize = Infinity } = kinds[kind]
  const { postList } = useService()
  const idOf = (row: Row) => row[id as keyof Row] as Loose
  const find = (list: ListParams, page?: number) =>
    findRow<Row>(
      number => postList(action, requestParams(kind, list, number), { progress: 'none', isSilent: true }),
      row => is(idOf(row), idOf(known)),
      pageSize,
      page
    )
  return useRenewed(known, async () => {
    if (!from || isEmpty(idOf(known))) return known
    const found = await find(from, Math.floor(index / pageSize) + 1)
    // After midnight, the value has moved from today's list to the earlier ones.
    return found ?? (is(from.LeiXing, 1) ? find({ ...from, LeiXing: '2' }) : undefined)
  })
}
