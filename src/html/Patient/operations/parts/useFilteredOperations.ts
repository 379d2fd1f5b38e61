import { useList } from '@/kit/list/useList'
import { useDateRange } from '@/kit/pickers/dateRange'
import type { ActionKey } from '@/script/actions'
import { getCurrentDate } from '@/script/dates'
import type { ListedPatient } from '@/script/rows/patientLists'
import { usePage } from '@/shell/page'
import { useKeyword } from '@/kit/ward/useKeyword'

/** The list below a `FilteredWindow`; `more` is added to every request. */
export function useFilteredOperations<Row extends ListedPatient>(action: ActionKey, more: () => object) {
  const page = usePage<{ param?: { KaiShiRQ?: string; JieShuRQ?: string } }>()
  const param = { ...page.pageParam.param }
  const { KaiShiRQ: startTime = '', JieShuRQ: endTime = '' } = param
  const range = useDateRange(() => ({ startTime, endTime }))
  // Pickers of other windows also send these events, so only filters that have a bar in this window count.
  const dates = () => startTime && { KaiShiRQ: range.startTime, JieShuRQ: range.endTime }
  if ('KeShiID' in param) page.on('changeKeShi', ({ KeShiID }) => Object.assign(param, { KeShiID }))
  const list = useList<Row>(action, () => ({ ...param, ...dates(), ...more() }), {
    reloadOn: ['changeTime', 'changeKeShi', 'ShouSuBRyq'],
    about: getCurrentDate
  })
  list.reload()
  return { list, shown: useKeyword(list, 'SearchMingRiSSBR', 'Keywords_MingRiSSBR') }
}
