import { readJson, readJsonList } from '@/script/json'
import { shallowRef } from 'vue'
import { useService } from '@/script/api'
import { latestOnly } from '@/script/latestOnly'
import { equals } from '@/script/serviceValue'
import type { RequestOptions } from '@/script/request'
import type { DepartmentRow } from '@/script/rows/staff'
import { isCommunityUser, session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import type {
  DepartmentIdKeyPrefix,
  DepartmentIds,
  DepartmentNameKeyPrefix,
  DepartmentNames
} from '../storage'
import { storedCampusNumber, type CampusKey } from './campus'

export type Department = Pick<DepartmentRow, 'KeShiID' | 'KeShiMC'>

const alertNoDepartments = () => alert('没有获取到科室权限信息，请核对院内电子病历系统中的权限维护')

/**
 * Returns a function that loads the user's departments, undefined after a failure. A hospital with several campuses
 * sends those of the campus stored under `campusKey`. Elsewhere all are stored at sign-in, and requested only if
 * missing.
 */
export function useDepartmentLoader(
  campusKey: CampusKey | '' = '',
  options: RequestOptions = { progress: 'free' }
) {
  const { postList } = useService()
  return latestOnly(async (): Promise<DepartmentRow[] | undefined> => {
    const campusNumber = storedCampusNumber(campusKey)
    const storedDepartments = preferences.get('UserDeptList')
    if (!campusNumber && (isCommunityUser() || Array.isArray(readJson(storedDepartments))))
      return readJsonList(storedDepartments)
    const params = { ZhiGongID: session('ZhiGongID'), YuanQuMC: campusNumber ?? String(session('YuanQuID')) }
    const rows = await postList<DepartmentRow>('GetYongHuKS', params, options)
    if (rows && !campusNumber) preferences.set('UserDeptList', JSON.stringify(rows))
    return rows
  })
}

/**
 * Returns a function that makes a list's request parameters from the ids of the user's departments. Once loaded, the
 * ids are requested again only after a change of campus. The function resolves to null when there are none, unless
 * `allowsNoDepartment`, and to false after a failure.
 */
export function useDepartmentParams(campusKey: CampusKey | '' = '') {
  const loadDepartments = useDepartmentLoader(campusKey)
  let campusDepartments: { campusNumber?: string; ids: Department['KeShiID'][] } | undefined
  return async <Params>(toParams: (ids: Department['KeShiID'][]) => Params, allowsNoDepartment = false) => {
    const campusNumber = storedCampusNumber(campusKey)
    if (!campusDepartments || campusDepartments.campusNumber !== campusNumber) {
      const rows = await loadDepartments()
      campusDepartments = rows && { campusNumber, ids: rows.map(row => row.KeShiID) }
    }
    if (!campusDepartments) return false
    return campusDepartments.ids.length || allowsNoDepartment ? toParams(campusDepartments.ids) : null
  }
}

export interface ChoiceOptions {
  /** Storage keys of the last chosen department's id and name. The number of the campus is appended to each. */
  storageKeys?: { KeShiID: DepartmentIdKeyPrefix; KeShiMC: DepartmentNameKeyPrefix }
  campusKey?: CampusKey | ''
  /** The page has something to show without a department, so no alert says that the user has none. */
  allowsNoDepartment?: boolean
}

export type DepartmentChoice = ReturnType<typeof useDepartmentChoice>

/** The user's chosen department, which every event `changeKeShi` changes. */
export function useDepartmentChoice({ storageKeys, campusKey = '', allowsNoDepartment }: ChoiceOptions = {}) {
  const departments = shallowRef<Department[]>([])
  const chosenDepartment = shallowRef<Department>()
  const failed = shallowRef(false)
  const loadDepartments = useDepartmentLoader(campusKey)
  const currentCampusNumber = () => storedCampusNumber(campusKey) ?? '1'

  function chooseDepartment({ KeShiID, KeShiMC }: Department) {
    chosenDepartment.value = { KeShiID, KeShiMC }
    if (!storageKeys) return
    storage.set((storageKeys.KeShiID + currentCampusNumber()) as keyof DepartmentIds, KeShiID)
    storage.set((storageKeys.KeShiMC + currentCampusNumber()) as keyof DepartmentNames, KeShiMC)
  }
  usePage().on('changeKeShi', chooseDepartment)

  let loadedCampusNumber = currentCampusNumber()

  /** Chooses the department of the last time, or else the first; undefined when there is none. */
  async function load(): Promise<Department | undefined> {
    // Departments of the previous campus can't be chosen, not even while the new ones load.
    if (loadedCampusNumber !== currentCampusNumber()) {
      departments.value = []
      chosenDepartment.value = undefined
    }
    loadedCampusNumber = currentCampusNumber()
    const rows = await loadDepartments()
    failed.value = !rows
    const lastDepartmentId =
      storageKeys && storage.get((storageKeys.KeShiID + currentCampusNumber()) as keyof DepartmentIds)
    const nextDepartment = rows?.find(row => equals(row.KeShiID, lastDepartmentId)) ?? rows?.[0]
    if (rows && !nextDepartment && !allowsNoDepartment) alertNoDepartments()
    departments.value = rows ?? []
    if (nextDepartment) chooseDepartment(nextDepartment)
    else chosenDepartment.value = undefined
    return nextDepartment
  }
  return { departments, chosenDepartment, failed, load }
}
