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

/** The department of the older ward list, and of all lists at a hospital with one campus. */
export const sharedDepartment = { KeShiID: 'dangQianKsId', KeShiMC: 'dangQianKsMC' }

export function departmentKeys(list: WardList) {
  const campus = campusOf(campusKey(list))
  if (!campus) return sharedDepartment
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
  // What refers a patient down reads the name here.
  if (at === sharedDepartment) storage.set('dangQianKsMc', KeShiMC)
}
