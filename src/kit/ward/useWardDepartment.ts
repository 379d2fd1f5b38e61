import { useService } from '@/script/api'
import { is } from '@/script/loose'
import type { DepartmentRow } from '@/script/rows/staff'
import { session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import { campusOf } from '../pickers/campus'
import type { Department } from '../pickers/departments'
import type { QueryType } from './queryTypes'
import { campusKey, chooseDepartment, chosenDepartment, departmentKeys, type WardList } from './selection'

/**
 * The department that a list asks with: the one chosen last, else the user's first. null: the query type needs one,
 * the user has none and has been told; false: it could not be asked for.
 */
export function useWardDepartment(list: WardList) {
  const { postList } = useService()
  return async (type: QueryType): Promise<Department | null | false> => {
    const chosen = chosenDepartment(list)
    if (chosen.KeShiID) return chosen
    const at = departmentKeys(list)
    const YuanQuMC = campusOf(campusKey(list)) ?? (list === 'zhuYuan' ? '' : undefined)
    const params = { ZhiGongID: session('ZhiGongID'), YuanQuMC }
    const departments = await postList<DepartmentRow>('GetYongHuKS', params, { isProgress: true })
    if (!departments) return false
    const [first = { KeShiID: '', KeShiMC: '' }] = departments
    chooseDepartment(list, first, at)
    // Doctors without a department have patients of their own all the same.
    if (departments.length || !is(type, 1)) return first
    alert('没有获取到科室权限信息，请核对院内电子病历系统的权限维护')
    return null
  }
}
