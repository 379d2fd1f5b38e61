import { chat } from '@/shell/chat'
import { files } from '@/shell/files'
import { preferences } from '@/shell/preferences'
import { storage } from '@/shell/storage'
import { appService } from '../api'
import { atHospital, isOn } from '../parameters'
import { isCommunityUser, session } from '../session'
import { forgetFormerPerson } from './personal'

/** Whose the caches are: the person at this hospital. */
const owner = () => `${session('CS_HospitalID')} ${session('ZhiGongID')}`

/** What the phone keeps for the person who signed in last, nobody else may see. True when this is somebody else. */
export function dropCachesOfOthers(): boolean {
  const before = storage.get<string>('staffCacheOwner')
  if (before === owner()) return false
  storage.set('staffCacheOwner', owner())
  // It still stands when a sign-in was not ended by hand.
  chat.logout()
  if (before !== undefined) forgetFormerPerson()
  return true
}

/** Whether the user may run the cloud clinic. */
export async function init_GetYiShengZJQX() {
  if (atHospital('2016')) return storage.set('YDZJ_QX', '1')
  const ZhiGongID = session('ZhiGongID')
  if (isCommunityUser() || !isOn('云门诊') || !ZhiGongID) return
  const asked = owner()
  const [right] = (await appService.postList('GetYiShengZJQX', { ZhiGongID })) ?? []
  if (right && asked === owner()) storage.set('YDZJ_QX', right.WangLuoJZQX ?? '')
}

/** The user's departments, for every department picker. */
export async function init_GetYongHuKS() {
  const ZhiGongID = session('ZhiGongID')
  if (isCommunityUser() || storage.get('YongHuKSCached') || !ZhiGongID) return
  const YuanQuMC = String(session('YuanQuID'))
  const asked = owner()
  const departments = await appService.postList('GetYongHuKS', { ZhiGongID, YuanQuMC })
  if (!departments || asked !== owner()) return
  preferences.set('UserDeptList', JSON.stringify(departments))
  storage.set('YongHuKSCached', 1)
}

/** The staff directory, which the contact, search, chat and mail pages read from its file. */
export async function init_GetTongXunLu() {
  if (storage.get('ContactsCached')) return
  const asked = owner()
  const people = await appService.postList('GetTongXunLu')
  if (!people || asked !== owner()) return
  if (await files.write('Contacts.txt', JSON.stringify(people))) storage.set('ContactsCached', 1)
}
