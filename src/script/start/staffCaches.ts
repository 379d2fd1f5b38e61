import { ref, shallowRef } from 'vue'
import { chat } from '@/shell/chat'
import { files } from '@/shell/files'
import { restartOtherTabs } from '@/shell/persist'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { appService } from '../api'
import { directory } from '../directory'
import { atHospital, isOn } from '../parameters'
import { isCommunityUser, session, whoIsIn } from '../session'
import { forgetFormerPerson } from './personal'

/** Whether an earlier version has marked the phone as this person's: by the staff number alone, unique but in clinics. */
function isEarlierMark(owner?: string) {
  const number = session('ZhiGongID')
  return !!number && !isCommunityUser() && owner === `${session('CS_HospitalID')} ${number}`
}

/** What the phone keeps for the person who signed in last, nobody else may see. True when this is somebody else. */
export function dropCachesOfOthers(): boolean {
  const before = storage.get<string>('staffCacheOwner')
  storage.set('staffCacheOwner', whoIsIn())
  if (before === whoIsIn() || isEarlierMark(before)) return false
  // It still stands when a sign-in was not ended by hand.
  chat.logout()
  if (before !== undefined) forgetFormerPerson()
  // They must know who is in: the next person may sign in there.
  else void restartOtherTabs()
  return true
}

/** Whether the user may run the cloud clinic. False when the hospital could not be asked, of which the user is told. */
export async function init_GetYiShengZJQX(): Promise<boolean> {
  if (atHospital('2016')) storage.set('YDZJ_QX', '1')
  const ZhiGongID = session('ZhiGongID')
  if (atHospital('2016') || isCommunityUser() || !isOn('云门诊') || !ZhiGongID) return true
  const asked = whoIsIn()
  const rows = await appService.postList('GetYiShengZJQX', { ZhiGongID })
  if (rows?.[0] && asked === whoIsIn()) storage.set('YDZJ_QX', rows[0].WangLuoJZQX ?? '')
  return !!rows
}

/** The user's departments, for every department picker. */
export async function init_GetYongHuKS() {
  const ZhiGongID = session('ZhiGongID')
  if (isCommunityUser() || storage.get('YongHuKSCached') || !ZhiGongID) return
  const YuanQuMC = String(session('YuanQuID'))
  const asked = whoIsIn()
  const departments = await appService.postList('GetYongHuKS', { ZhiGongID, YuanQuMC })
  if (!departments || asked !== whoIsIn()) return
  preferences.set('UserDeptList', JSON.stringify(departments))
  storage.set('YongHuKSCached', 1)
}

/** The staff directory, which the contact, search, chat and mail pages read from its file. */
export async function init_GetTongXunLu() {
  if (storage.get('ContactsCached')) return
  const asked = whoIsIn()
  const people = await appService.postList('GetTongXunLu', undefined, { priority: 'low' })
  if (!people || asked !== whoIsIn()) return
  if (await files.write('Contacts.txt', JSON.stringify(people))) storage.set('ContactsCached', 1)
}

/** The directory for a page that looks for people: whatever the start could not get is asked for again. */
export function useDirectory() {
  const isThere = () => !!storage.get('ContactsCached') || directory().length > 0
  /** undefined until it is there. */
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
