import { ref, shallowRef } from 'vue'
import { chat } from '@/shell/chat'
import { files } from '@/shell/files'
import { restartOtherTabs } from '@/shell/persist'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { appService } from '../api'
import { getCurrentDate } from '../dates'
import { staffDirectory } from '../directory'
import { isAtHospital, isParameterOn } from '../parameters'
import { isCommunityUser, session, signedInUserId } from '../session'
import { removeFormerUserData } from './personal'

/**
 * Whether `ownerId` is this user in an earlier version's format: hospital and staff number. Always false in clinics,
 * where several people may have the same number.
 */
function isThisUserInOldFormat(ownerId?: string) {
  const staffNumber = session('ZhiGongID')
  return !!staffNumber && !isCommunityUser() && ownerId === `${session('CS_HospitalID')} ${staffNumber}`
}

/** Removes the former user's data from the phone. If the same user has signed in again, returns false instead. */
export function removeDataIfUserChanged(): boolean {
  const previousOwnerId = storage.get('staffCacheOwner')
  storage.set('staffCacheOwner', signedInUserId())
  if (previousOwnerId === signedInUserId() || isThisUserInOldFormat(previousOwnerId)) return false
  // The chat is still connected if the former user hasn't signed out.
  chat.logout()
  if (previousOwnerId !== undefined) removeFormerUserData()
  // Other tabs must learn who has signed in. Otherwise the next sign-in in one of them would find no former user, and
  // this user's data would stay.
  else void restartOtherTabs()
  return true
}

/** Stores the user's right to the online clinic. Returns false after a failed request, which the user is told of. */
export async function init_GetYiShengZJQX(): Promise<boolean> {
  if (isAtHospital('2016')) storage.set('YDZJ_QX', '1')
  const ZhiGongID = session('ZhiGongID')
  if (isAtHospital('2016') || isCommunityUser() || !isParameterOn('云门诊') || !ZhiGongID) return true
  const userId = signedInUserId()
  const rows = await appService.postList('GetYiShengZJQX', { ZhiGongID })
  if (rows?.[0] && userId === signedInUserId()) storage.set('YDZJ_QX', rows[0].WangLuoJZQX ?? '')
  return !!rows
}

/**
 * Loads the user's departments, for every department picker. Like the directory, they are renewed once a day: a doctor
 * may have moved to another ward. Until the answer comes, and if there is none, the stored ones stay.
 */
export async function init_GetYongHuKS() {
  const ZhiGongID = session('ZhiGongID')
  if (isCommunityUser() || !ZhiGongID) return
  const isStored = !!storage.get('YongHuKSCached')
  if (isStored && storage.get('YongHuKSDay') === getCurrentDate()) return
  const campusNumber = String(session('YuanQuID'))
  const userId = signedInUserId()
  const params = { ZhiGongID, YuanQuMC: campusNumber }
  const departments = await appService.postList('GetYongHuKS', params, { hidesErrors: isStored })
  if (!departments || (isStored && !departments.length) || userId !== signedInUserId()) return
  preferences.set('UserDeptList', JSON.stringify(departments))
  storage.set('YongHuKSCached', 1)
  storage.set('YongHuKSDay', getCurrentDate())
}

/** Loads the staff directory into the file that the contact, search, chat and mail pages read. */
export async function init_GetTongXunLu() {
  const isStored = !!storage.get('ContactsCached')
  if (isStored && storage.get('ContactsDay') === getCurrentDate()) return
  const userId = signedInUserId()
  const options = { priority: 'low', hidesErrors: isStored } as const
  const people = await appService.postList('GetTongXunLu', undefined, options)
  if (!people || (isStored && !people.length) || userId !== signedInUserId()) return
  if (!(await files.write('Contacts.txt', JSON.stringify(people)))) return
  storage.set('ContactsCached', 1)
  storage.set('ContactsDay', getCurrentDate())
}

/** The directory for a page that looks for people. If the app's start couldn't get it, it is requested again. */
export function useStaffDirectory() {
  const hasDirectory = () => !!storage.get('ContactsCached') || staffDirectory().length > 0
  /** undefined until the directory is loaded. */
  const people = shallowRef(hasDirectory() ? staffDirectory() : undefined)
  const hasLoadFailed = ref(false)
  async function load() {
    hasLoadFailed.value = false
    await init_GetTongXunLu()
    if (hasDirectory()) people.value = staffDirectory()
    else hasLoadFailed.value = true
  }
  if (!people.value) void load()
  return { people, hasLoadFailed, load }
}
