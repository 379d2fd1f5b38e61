import { useList } from '@/kit/list/useList'
import { campusOf } from '@/kit/pickers/campus'
import { useDepartmentIds } from '@/kit/pickers/departments'
import type { ActionKey } from '@/script/actions'
import { getCurrentDate } from '@/script/dates'
import type { Loose } from '@/script/loose'

/** Lists the patients of all the user's departments. A request for a campus is sent even without departments. */
export function useAllPatients<Row>(
  action: ActionKey,
  campus: string,
  params: (KeShiIDs: Loose[]) => object,
  reloadOn: string[] = []
) {
  const ofDepartments = useDepartmentIds(campus)
  const list = useList<Row>(action, () => ofDepartments(params, !!campusOf(campus)), {
    reloadOn: [campus, ...reloadOn],
    about: getCurrentDate
  })
  list.reload()
  return list
}
