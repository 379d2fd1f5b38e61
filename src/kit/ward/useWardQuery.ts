import { ref } from 'vue'
import { useService } from '@/script/api'
import { equals } from '@/script/serviceValue'
import type { DepartmentRow } from '@/script/rows/staff'
import { session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import type { EventNameWith } from '@/shell/events'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { storedCampusNumber } from '../pickers/campus'
import type { Department } from '../pickers/departments'
import { queryHeading, type QueryType } from './queryTypes'
import {
  campusKeyOf,
  chooseDepartment,
  storedDepartmentOf,
  departmentKeysOf,
  type WardList
} from './selection'

/**
 * Finds the department for a request: the last chosen one, or else the user's first, which then counts as chosen.
 * null when the query type needs one but the user has none, which an alert says; false after a failure.
 */
function useWardDepartment(list: WardList) {
  const { postList } = useService()
  return async (queryType: QueryType): Promise<Department | null | false> => {
    const storedDepartment = storedDepartmentOf(list)
    if (storedDepartment.KeShiID) return storedDepartment
    const departmentKeys = departmentKeysOf(list)
    const campusNumber = storedCampusNumber(campusKeyOf(list)) ?? (list === 'zhuYuan' ? '' : undefined)
    const params = { ZhiGongID: session('ZhiGongID'), YuanQuMC: campusNumber }
    const departments = await postList<DepartmentRow>('GetYongHuKS', params, { progress: 'free' })
    if (!departments) return false
    const [firstDepartment = { KeShiID: '', KeShiMC: '' }] = departments
    // Meanwhile the user may have chosen a department in the filter.
    if (!storage.get(departmentKeys.KeShiID)) chooseDepartment(list, firstDepartment, departmentKeys)
    // Doctors without a department may still have patients.
    if (departments.length || !equals(queryType, 1)) return firstDepartment
    alert('没有获取到科室权限信息，请核对院内电子病历系统的权限维护')
    return null
  }
}

/** Which patients a list shows. */
export interface WardQuery {
  ChaXunLX: QueryType
  department: Department
  /** What a heading calls these patients. */
  heading: string
}

/** What the filters and the search above a list of patients have chosen; a list begins with the whole department. */
export function useWardQuery(
  list: WardList,
  searchEventName: EventNameWith<{ keywords: string }>,
  initialCareLevel: string
) {
  const page = usePage()
  const ensureDepartment = useWardDepartment(list)
  const careLevel = ref(initialCareLevel)
  let KeyWord = ''
  storage.set('dangQianCXLX', 1)
  storage.set('careLevel', initialCareLevel)

  page.on(searchEventName, ({ keywords }) => (KeyWord = keywords))
  page.on('changeCareLevel', ({ type: newCareLevel }) => {
    storage.set('careLevel', newCareLevel)
    careLevel.value = newCareLevel
    page.element.scrollTop = 0
  })

  return {
    careLevel,
    /** Events after which the list loads again. */
    reloadEvents: ['changeSection', 'changeFilterTypeTitle', searchEventName] as const,
    /**
     * Parameters of the list's request; null and false as from `ensureDepartment`. Further pages pass `shownQuery`.
     */
    async loadParams(shownQuery?: WardQuery) {
      const department = shownQuery?.department ?? (await ensureDepartment(storage.get('dangQianCXLX') ?? 1))
      const ChaXunLX = shownQuery?.ChaXunLX ?? storage.get('dangQianCXLX')
      return department && { ZhiGongID: session('ZhiGongID'), KeShiID: department.KeShiID, ChaXunLX, KeyWord }
    },
    /** The query as it is chosen now. */
    getQuery(): WardQuery {
      const ChaXunLX = storage.get('dangQianCXLX') ?? 1
      const department = storedDepartmentOf(list)
      return { ChaXunLX, department, heading: queryHeading(ChaXunLX, department) }
    }
  }
}
