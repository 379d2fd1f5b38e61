import { useService } from '@/script/api'
import type { DepartmentRow } from '@/script/rows/staff'
import { session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import { storage } from '@/shell/storage'
import { campusOf } from '../pickers/campus'
import type { Department } from '../pickers/departments'

/** The lists of patients in hospital and of those discharged. */
export type WardList = 'zhuYuan' | 'chuYuan'

/** Where the campus of a list is kept, and for each campus its department. */
const keys = {
  zhuYuan: {
    campus: 'lanXiZhuYuanBRYuanQu',
    KeShiID: 'lanXiZhuYuanBRDangQianKsId',
    KeShiMC: 'lanXiZhuYuanBRDangQianKsMC'
  },
  chuYuan: {
    campus: 'lanXiChuYuanBRYuanQu',
    KeShiID: 'lanXiChuYuanBRDangQianKsId',
    KeShiMC: 'lanXiChuYuanBRDangQianKsMC'
  }
}

export const campusKey = (list: WardList) => keys[list].campus

/** At a hospital with one campus both lists share their department. */
function departmentKeys(list: WardList) {
  const campus = campusOf(campusKey(list))
  if (!campus) return { KeShiID: 'dangQianKsId', KeShiMC: 'dangQianKsMC' }
  return { KeShiID: keys[list].KeShiID + campus, KeShiMC: keys[list].KeShiMC + campus }
}

export function chosenDepartment(list: WardList): Department {
  const { KeShiID, KeShiMC } = departmentKeys(list)
  return { KeShiID: storage.get(KeShiID) ?? '', KeShiMC: storage.get(KeShiMC) ?? '' }
}

export function chooseDepartment(
  list: WardList,
  { KeShiID, KeShiMC }: Department,
  at = departmentKeys(list)
) {
  storage.set(at.KeShiID, KeShiID)
  storage.set(at.KeShiMC, KeShiMC)
}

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
