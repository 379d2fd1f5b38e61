import { useList } from '@/kit/list/useList'
import { storedCampusNumber, type CampusKey } from '@/kit/pickers/campus'
import { useDepartmentParams } from '@/kit/pickers/departments'
import type { ActionKey } from '@/script/actions'
import { getCurrentDate } from '@/script/dates'
import type { ServiceValue } from '@/script/serviceValue'
import type { EventName } from '@/shell/events'

/** An action's list for all the user's departments. A request for a campus is sent even without departments. */
export function useListOfAllDepartments<Row>(
  action: ActionKey,
  campusKey: CampusKey & EventName,
  toParams: (KeShiIDs: ServiceValue[]) => object,
  reloadOn: EventName[] = []
) {
  const createDepartmentParams = useDepartmentParams(campusKey)
  const list = useList<Row>(action, () => createDepartmentParams(toParams, !!storedCampusNumber(campusKey)), {
    reloadOn: [campusKey, ...reloadOn],
    getRequestInfo: getCurrentDate
  })
  list.reload()
  return list
}
