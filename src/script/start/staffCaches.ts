import { ref, shallowRef } from 'vue'
import { chat } from '@/shell/chat'
import { files } from '@/shell/files'
import { restartOtherTabs } from '@/shell/persist'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { appService } from '../api'
import { directory } from '../directory'
import { atHospital, isOn } from '../parameters'
import { isCommunityUser, session, signedInUser } from '../session'
import { removeFormerUserData } from './personal'

/**
 * Whether `owner` is this user in an earlier version's format: hospital and staff number. Always false in clinics,
 * where several people may have the same number.
 */
function matchesOldFormat(owner?: string) {
  const number = session('ZhiGongID')
  return !!number && !isCommunityUser() && owner === `${session('CS_HospitalID')} ${number}`
}

/** Removes the former user's data from the phone. If the same user has signed in again, returns false instead. */
export function dropCachesOfOthers(): boolean {
  const before = storage.get('staffCacheOwner')
  storage.set('staffCacheOwner', signedInUser())
  if (before === signedInUser() || matchesOldFormat(before)) return false
  // The chat is still connected if the former user hasn't signed out.
  chat.logout()
  if (before !== undefined) removeFormerUserData()
  // Other tabs must learn who has signed in. Otherwise the next sign-in in one of them would find no former user, and
  // this user's data would stay.
  else void restartOtherTabs()
  return true
}

/** Stores the user's right to the online clinic. Returns false after a failed request, which the user is told of. */
export async function init_GetYiShengZJQX(): Promise<boolean> {
  if (atHospital('2016')) storage.set('YDZJ_QX', '1')
  const ZhiGongID = session('ZhiGongID')
  if (atHospital('2016') || isCommunityUser() || !isOn('云门诊') || !ZhiGongID) return true
  const user = signedInUser()
  const rows = await appService.postList('GetYiShengZJQX', { ZhiGongID })
  if (rows?.[0] && user === signedInUser()) storage.set('YDZJ_QX', rows[0].WangLuoJZQX ?? '')
  return !!rows
}

/** Loads the user's departments, for every department picker. */
export async function init_GetYongHuKS() {
  const ZhiGongID = session('ZhiGongID')
  if (isCommunityUser() || storage.get('YongHuKSCached') || !ZhiGongID) return
  const YuanQuMC = String(session('YuanQuID'))
  const user = signedInUser()
  const departments = await appService.postList('GetYongHuKS', { ZhiGongID, YuanQuMC })
  if (!departments || user !== signedInUser()) return
  preferences.set('UserDeptList', JSON.stringify(departments))
  storage.set('YongHuKSCached', 1)
}

/** Loads the staff directory into the file that the contact, search, chat and mail pages read. */
export async function init_GetTongXunLu() {
  if (storage.get('ContactsCached')) return
  const user = signedInUser()
  const people = await appService.postList('GetTongXunLu', undefined, { priority: 'low' })
  if (!people || user !== signedInUser()) return
  if (await files.write('Contacts.txt', JSON.stringify(people))) storage.set('ContactsCached', 1)
}

/** The directory for a page that looks for people. If the app's start couldn't get it, it is requested again. */
export function useDirectory() {
  const isThere = () => !!storage.get('ContactsCached') || directory().length > 0
  /** undefined until the directory is loaded. */
  const people = shallowRef(isThere() ? directory() : undefined)
  const failed = ref(false)
  async function load() {
    failed.value = false
    await init_GetTongXunLu()
    if (isThere()) people.value = directory()
    else failed.value = true
  }
  if (!people.value) void load()
  return { people, failed, load }
}
