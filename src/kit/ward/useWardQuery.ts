import { ref } from 'vue'
import { useService } from '@/script/api'
import { is } from '@/script/loose'
import type { DepartmentRow } from '@/script/rows/staff'
import { session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import type { EventWith } from '@/shell/events'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { campusOf } from '../pickers/campus'
import type { Department } from '../pickers/departments'
import { queryName, type QueryType } from './queryTypes'
import { campusKey, chooseDepartment, chosenDepartment, departmentKeys, type WardList } from './selection'

/**
 * Finds the department for a request: the last chosen one, or else the user's first. null when the query type needs
 * one but the user has none, which an alert says; false after a failure.
 */
function useWardDepartment(list: WardList) {
  const { postList } = useService()
  return async (type: QueryType): Promise<Department | null | false> => {
    const chosen = chosenDepartment(list)
    if (chosen.KeShiID) return chosen
    const at = departmentKeys(list)
    const YuanQuMC = campusOf(campusKey(list)) ?? (list === 'zhuYuan' ? '' : undefined)
    const params = { ZhiGongID: session('ZhiGongID'), YuanQuMC }
    const departments = await postList<DepartmentRow>('GetYongHuKS', params, { progress: 'free' })
    if (!departments) return false
    const [first = { KeShiID: '', KeShiMC: '' }] = departments
    // Meanwhile the user may have chosen a department in the filter.
    if (!storage.get(at.KeShiID)) chooseDepartment(list, first, at)
    // Doctors without a department may still have patients.
    if (departments.length || !is(type, 1)) return first
    alert('没有获取到科室权限信息，请核对院内电子病历系统的权限维护')
    return null
  }
}

/** Which patients a list shows. */
export interface WardQuery {
  ChaXunLX: QueryType
  department: Department
  /** What a heading calls these patients. */
  name: string
}

/** What the filters and the search above a list of patients have chosen; a list begins with the whole department. */
export function useWardQuery(
  list: WardList,
  searchEvent: EventWith<{ keywords: string }>,
  firstLevel: string
) {
  const page = usePage()
  const findDepartment = useWardDepartment(list)
  const careLevel = ref(firstLevel)
  let KeyWord = ''
  storage.set('dangQianCXLX', 1)
  storage.set('careLevel', firstLevel)

  page.on(searchEvent, ({ keywords }) => (KeyWord = keywords))
  page.on('changeCareLevel', ({ type }) => {
    storage.set('careLevel', type)
    careLevel.value = type
    page.element.scrollTop = 0
  })

  return {
    careLevel,
    /** Events after which the list loads again. */
    changes: ['changeSection', 'changeFilterTypeTitle', searchEvent] as const,
    /**
     * Parameters of the list's request; null and false as from `findDepartment`. Further pages pass the `shown`
     * query.
     */
    async params(shown?: WardQuery) {
      const department = shown?.department ?? (await findDepartment(storage.get('dangQianCXLX') ?? 1))
      const ChaXunLX = shown?.ChaXunLX ?? storage.get('dangQianCXLX')
      return department && { ZhiGongID: session('ZhiGongID'), KeShiID: department.KeShiID, ChaXunLX, KeyWord }
    },
    /** The query as it is chosen now. */
    about(): WardQuery {
      const ChaXunLX = storage.get('dangQianCXLX') ?? 1
      const department = chosenDepartment(list)
      return { ChaXunLX, department, name: queryName(ChaXunLX, department) }
    }
  }
}
