import { useList } from '@/kit/list/useList'
import { campusOf, type CampusKey } from '@/kit/pickers/campus'
import { useDepartmentIds } from '@/kit/pickers/departments'
import type { ActionKey } from '@/script/actions'
import { getCurrentDate } from '@/script/dates'
import type { Loose } from '@/script/loose'
import type { EventName } from '@/shell/events'

/** Lists the patients of all the user's departments. A request for a campus is sent even without departments. */
export function useAllPatients<Row>(
  action: ActionKey,
  campus: CampusKey & EventName,
  params: (KeShiIDs: Loose[]) => object,
  reloadOn: EventName[] = []
) {
  const ofDepartments = useDepartmentIds(campus)
  const list = useList<Row>(action, () => ofDepartments(params, !!campusOf(campus)), {
    reloadOn: [campus, ...reloadOn],
    about: getCurrentDate
  })
  list.reload()
  return list
}
