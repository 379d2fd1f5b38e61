import { useList } from '@/kit/list/useList'
import { useDateRange } from '@/kit/pickers/dateRange'
import type { ActionKey } from '@/script/actions'
import { getCurrentDate } from '@/script/dates'
import type { ListedPatient } from '@/script/rows/patientLists'
import { usePage } from '@/shell/page'
import { usePatientsByKeyword } from '@/kit/ward/usePatientsByKeyword'

/** The list below a `FilteredWindow`; what `getOtherParams` returns is added to every request. */
export function useFilteredOperations<Row extends ListedPatient>(
  action: ActionKey,
  getOtherParams: () => object
) {
  const page = usePage<{ param?: { KaiShiRQ?: string; JieShuRQ?: string } }>()
  const filterParams = { ...page.pageParam.param }
  const { KaiShiRQ: startTime = '', JieShuRQ: endTime = '' } = filterParams
  const range = useDateRange(() => ({ startTime, endTime }))
  // Pickers of other windows also send these events, so only filters that have a bar in this window count.
  const getDateParams = () => startTime && { KaiShiRQ: range.startTime, JieShuRQ: range.endTime }
  if ('KeShiID' in filterParams)
    page.on('changeKeShi', ({ KeShiID }) => Object.assign(filterParams, { KeShiID }))
  const list = useList<Row>(action, () => ({ ...filterParams, ...getDateParams(), ...getOtherParams() }), {
    reloadOn: ['changeTime', 'changeKeShi', 'ShouSuBRyq'],
    getRequestInfo: getCurrentDate
  })
  list.reload()
  return { list, visibleRows: usePatientsByKeyword(list, 'SearchMingRiSSBR', 'Keywords_MingRiSSBR') }
}
