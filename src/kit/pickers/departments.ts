import { readJson, readJsonList } from '@/script/json'
import { shallowRef } from 'vue'
import { useService } from '@/script/api'
import { latest } from '@/script/latest'
import { is } from '@/script/loose'
import type { RequestOptions } from '@/script/request'
import type { DepartmentRow } from '@/script/rows/staff'
import { isCommunityUser, session } from '@/script/session'
import { alert } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import type { DepartmentIdKey, DepartmentIds, DepartmentNameKey, DepartmentNames } from '../storage'
import { campusOf, type CampusKey } from './campus'

export type Department = Pick<DepartmentRow, 'KeShiID' | 'KeShiMC'>

const alertNoDepartments = () => alert('没有获取到科室权限信息，请核对院内电子病历系统中的权限维护')

/**
 * Returns a function that loads the user's departments, undefined after a failure. A hospital with several campuses
 * sends those of the campus stored under `campusKey`. Elsewhere all are stored at sign-in, and requested only if
 * missing.
 */
export function useDepartments(
  campusKey: CampusKey | '' = '',
  options: RequestOptions = { progress: 'free' }
) {
  const { postList } = useService()
  return latest(async (): Promise<DepartmentRow[] | undefined> => {
    const campus = campusOf(campusKey)
    const kept = preferences.get('UserDeptList')
    if (!campus && (isCommunityUser() || Array.isArray(readJson(kept)))) return readJsonList(kept)
    const params = { ZhiGongID: session('ZhiGongID'), YuanQuMC: campus ?? String(session('YuanQuID')) }
    const rows = await postList<DepartmentRow>('GetYongHuKS', params, options)
    if (rows && !campus) preferences.set('UserDeptList', JSON.stringify(rows))
    return rows
  })
}

/**
 * Returns a function that makes a list's request parameters from the ids of the user's departments. Once loaded, the
 * ids are requested again only after a change of campus. The function resolves to null when there are none, unless
 * `mayBeNone`, and to false after a failure.
 */
export function useDepartmentIds(campusKey: CampusKey | '' = '') {
  const loadDepartments = useDepartments(campusKey)
  let known: { campus?: string; ids: Department['KeShiID'][] } | undefined
  return async <Params>(params: (ids: Department['KeShiID'][]) => Params, mayBeNone = false) => {
    const campus = campusOf(campusKey)
    if (!known || known.campus !== campus) {
      const rows = await loadDepartments()
      known = rows && { campus, ids: rows.map(row => row.KeShiID) }
    }
    if (!known) return false
    return known.ids.length || mayBeNone ? params(known.ids) : null
  }
}

export interface ChoiceOptions {
  /** Storage keys of the last chosen department's id and name. The number of the campus is appended to each. */
  remember?: { KeShiID: DepartmentIdKey; KeShiMC: DepartmentNameKey }
  campusKey?: CampusKey | ''
  /** The page has something to show without a department, so no alert says that the user has none. */
  mayBeNone?: boolean
}

export type DepartmentChoice = ReturnType<typeof useDepartmentChoice>

/** The user's chosen department, which every event `changeKeShi` changes. */
export function useDepartmentChoice({ remember, campusKey = '', mayBeNone }: ChoiceOptions = {}) {
  const departments = shallowRef<Department[]>([])
  const chosen = shallowRef<Department>()
  const failed = shallowRef(false)
  const loadDepartments = useDepartments(campusKey)
  const campus = () => campusOf(campusKey) ?? '1'

  function choose({ KeShiID, KeShiMC }: Department) {
    chosen.value = { KeShiID, KeShiMC }
    if (!remember) return
    storage.set((remember.KeShiID + campus()) as keyof DepartmentIds, KeShiID)
    storage.set((remember.KeShiMC + campus()) as keyof DepartmentNames, KeShiMC)
  }
  usePage().on('changeKeShi', choose)

  let loadedFor = campus()

  /** Chooses the department of the last time, or else the first; undefined when there is none. */
  async function load(): Promise<Department | undefined> {
    // Departments of the previous campus can't be chosen, not even while the new ones load.
    if (loadedFor !== campus()) {
      departments.value = []
      chosen.value = undefined
    }
    loadedFor = campus()
    const rows = await loadDepartments()
    failed.value = !rows
    const last = remember && storage.get((remember.KeShiID + campus()) as keyof DepartmentIds)
    const next = rows?.find(row => is(row.KeShiID, last)) ?? rows?.[0]
    if (rows && !next && !mayBeNone) alertNoDepartments()
    departments.value = rows ?? []
    if (next) choose(next)
    else chosen.value = undefined
    return next
  }
  return { departments, chosen, failed, load }
}
