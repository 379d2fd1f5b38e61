import { findRow } from '@/kit/list/findRow'
import { useRenewedRecord } from '@/kit/list/useRenewedRecord'
import { useService } from '@/script/api'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { listConfigByKind, toRequestParams, type ValueKind, type ListParams } from './kinds'

/** Reloads one critical value of a list, since a colleague may have confirmed it meanwhile. */
export function useCriticalValue<Row>(
  valueKind: ValueKind,
  knownRow: Row,
  listParams?: ListParams,
  index = 0
) {
  const { action: listAction, idField, itemFields, pageSize } = listConfigByKind[valueKind]
  const { postList } = useService()
  const textOf = (row: Row, field: string) => asText(row[field as keyof Row] as ServiceValue)
  // The values of one report may share their id.
  const identityOf = (row: Row) => [idField, ...itemFields].map(field => textOf(row, field)).join()
  const findValue = (searchedListParams: ListParams, firstPageNumber?: number) =>
    findRow<Row>(
      pageNumber =>
        postList(listAction, toRequestParams(valueKind, searchedListParams, pageNumber), {
          progress: 'none',
          hidesErrors: true
        }),
      row => identityOf(row) === identityOf(knownRow),
      pageSize ? 1 : undefined,
      firstPageNumber
    )
  return useRenewedRecord(knownRow, async () => {
    if (!listParams || !textOf(knownRow, idField)) return knownRow
    const foundRow = await findValue(listParams, pageSize ? Math.floor(index / pageSize) + 1 : 1)
    // After midnight, the value has moved from today's list to the earlier ones.
    return (
      foundRow ?? (equals(listParams.LeiXing, 1) ? findValue({ ...listParams, LeiXing: '2' }) : undefined)
    )
  })
}
