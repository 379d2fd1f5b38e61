import { ref } from 'vue'
import { useService } from '@/script/api'
import { is } from '@/script/loose'
import type { DepartmentRow } from '@/script/rows/staff'
import { session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { campusOf } from '../pickers/campus'
import type { Department } from '../pickers/departments'
import { queryName, type QueryType } from './queryTypes'
import { campusKey, chooseDepartment, chosenDepartment, departmentKeys, type WardList } from './selection'

/**
 * The department that a list asks with: the one chosen last, else the user's first. null: the query type needs one,
 * the user has none and has been told; false: it could not be asked for.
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
    // One may have been chosen from the filter meanwhile.
    if (!storage.get(at.KeShiID)) chooseDepartment(list, first, at)
    // Doctors without a department have patients of their own all the same.
    if (departments.length || !is(type, 1)) return first
    alert('没有获取到科室权限信息，请核对院内电子病历系统的权限维护')
    return null
  }
}

/** Whose patients a list shows. */
export interface Whose {
  ChaXunLX: QueryType
  department: Department
  /** What a heading calls them. */
  name: string
}

/** What the filters and the search above a list of patients have chosen; a list begins with the whole department. */
export function useWardQuery(list: WardList, searchEvent: string, firstLevel: string) {
  const page = usePage()
  const findDepartment = useWardDepartment(list)
  const careLevel = ref(firstLevel)
  let KeyWord = ''
  storage.set('dangQianCXLX', 1)
  storage.set('careLevel', firstLevel)

  page.on<{ keywords: string }>(searchEvent, ({ keywords }) => (KeyWord = keywords))
  page.on<{ type: string }>('changeCareLevel', ({ type }) => {
    storage.set('careLevel', type)
    careLevel.value = type
    page.element.scrollTop = 0
  })

  return {
    careLevel,
    /** After these the list has to be asked for again. */
    changes: ['changeSection', 'changeFilterTypeTitle', searchEvent],
    /** How its request begins, for further rows too; null and false as for the department. */
    async params(shown?: Whose) {
      const department = shown?.department ?? (await findDepartment(storage.get('dangQianCXLX') ?? 1))
      const ChaXunLX = shown?.ChaXunLX ?? storage.get('dangQianCXLX')
      return department && { ZhiGongID: session('ZhiGongID'), KeShiID: department.KeShiID, ChaXunLX, KeyWord }
    },
    /** Whose patients are chosen now. */
    about(): Whose {
      const ChaXunLX = storage.get('dangQianCXLX') ?? 1
      const department = chosenDepartment(list)
      return { ChaXunLX, department, name: queryName(ChaXunLX, department) }
    }
  }
}
