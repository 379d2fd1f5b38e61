import { storage } from '@/shell/storage'
import { campusOf } from '../pickers/campus'
import type { Department } from '../pickers/departments'
import type { DepartmentIds, DepartmentNames } from '../storage'

/** The lists of patients in hospital and of those discharged. */
export type WardList = 'zhuYuan' | 'chuYuan'

/** Storage keys of a list's campus, and of the department for each campus. */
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
} as const

export const campusKey = (list: WardList) => keys[list].campus

/** Storage keys for the older ward list, and for all lists at a hospital with one campus. */
export const sharedDepartment = { KeShiID: 'dangQianKsId', KeShiMC: 'dangQianKsMC' } as const

export function departmentKeys(list: WardList) {
  const campus = campusOf(campusKey(list))
  if (!campus) return sharedDepartment
  return {
    KeShiID: (keys[list].KeShiID + campus) as keyof DepartmentIds,
    KeShiMC: (keys[list].KeShiMC + campus) as keyof DepartmentNames
  }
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
  // The referral to a community clinic reads this key.
  if (at === sharedDepartment) storage.set('dangQianKsMc', KeShiMC)
}
