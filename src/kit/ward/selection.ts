import { storage } from '@/shell/storage'
import { storedCampusNumber } from '../pickers/campus'
import type { Department } from '../pickers/departments'
import type { DepartmentIds, DepartmentNames } from '../storage'

/** The lists of patients in hospital and of those discharged. */
export type WardList = 'zhuYuan' | 'chuYuan'

/** Storage keys of a list's campus, and of the department for each campus. */
const storageKeys = {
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

export const campusKeyOf = (list: WardList) => storageKeys[list].campus

/** Storage keys for the older ward list, and for all lists at a hospital with one campus. */
export const sharedDepartmentKeys = { KeShiID: 'dangQianKsId', KeShiMC: 'dangQianKsMC' } as const

export function departmentKeysOf(list: WardList) {
  const campusNumber = storedCampusNumber(campusKeyOf(list))
  if (!campusNumber) return sharedDepartmentKeys
  return {
    KeShiID: (storageKeys[list].KeShiID + campusNumber) as keyof DepartmentIds,
    KeShiMC: (storageKeys[list].KeShiMC + campusNumber) as keyof DepartmentNames
  }
}

export function storedDepartmentOf(list: WardList): Department {
  const { KeShiID, KeShiMC } = departmentKeysOf(list)
  return { KeShiID: storage.get(KeShiID) ?? '', KeShiMC: storage.get(KeShiMC) ?? '' }
}

export function chooseDepartment(
  list: WardList,
  { KeShiID, KeShiMC }: Department,
  departmentKeys = departmentKeysOf(list)
) {
  storage.set(departmentKeys.KeShiID, KeShiID)
  storage.set(departmentKeys.KeShiMC, KeShiMC)
  // The referral to a community clinic reads this key.
  if (departmentKeys === sharedDepartmentKeys) storage.set('dangQianKsMc', KeShiMC)
}
