import { useService } from '@/script/api'
import type { DepartmentRow } from '@/script/rows/staff'
import { session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import { campusOf } from '../pickers/campus'
import type { Department } from '../pickers/departments'
import { campusKey, chooseDepartment, chosenDepartment, departmentKeys, type WardList } from './selection'

/**
 * The department whose patients a list shows: the one chosen last, else the user's first. null: the user has none
 * and has been told; false: it could not be asked for.
 */
export function useWardDepartment(list: WardList) {
  const { postList } = useService()
  return async (): Promise<Department | null | false> => {
    const chosen = chosenDepartment(list)
    if (chosen.KeShiID) return chosen
    const at = departmentKeys(list)
    const YuanQuMC = campusOf(campusKey(list)) ?? ''
    const params = { ZhiGongID: session('ZhiGongID'), YuanQuMC }
    const departments = await postList<DepartmentRow>('GetYongHuKS', params, { isProgress: true })
    if (!departments) return false
    const [first] = departments
    chooseDepartment(list, first ?? { KeShiID: '', KeShiMC: '' }, at)
    if (!first) alert('没有获取到科室权限信息，请核对院内电子病历系统的权限维护')
    return first ?? null
  }
}
