import { useList } from '@/kit/list/useList'
import { campusOf } from '@/kit/pickers/campus'
import { useDepartmentIds } from '@/kit/pickers/departments'
import type { ActionKey } from '@/script/actions'
import type { Loose } from '@/script/loose'

/** A list of the patients of all the user's departments; a campus is asked for even if the user has none there. */
export function useOwnPatients<Row>(
  action: ActionKey,
  campus: string,
  params: (KeShiIDs: Loose[]) => object,
  reloadOn: string[] = []
) {
  const departmentIds = useDepartmentIds(campus)
  const list = useList<Row>(
    action,
    async () => {
      const ids = await departmentIds()
      return ids && (ids.length || campusOf(campus) ? params(ids) : null)
    },
    { isProgress: true, reloadOn: [campus, ...reloadOn] }
  )
  list.reload()
  return list
}
