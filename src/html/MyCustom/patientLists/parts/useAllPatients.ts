import { useList } from '@/kit/list/useList'
import { campusOf } from '@/kit/pickers/campus'
import { useDepartmentIds } from '@/kit/pickers/departments'
import type { ActionKey } from '@/script/actions'
import { getCurrentDate } from '@/script/dates'
import type { Loose } from '@/script/loose'

/** A list of the patients of all the user's departments; a campus is asked for even if the user has none there. */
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
