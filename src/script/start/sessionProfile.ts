import { storage, type StorageKey } from '@/shell/storage'
import { decryptFields } from '../encryptedFields'
import { asText } from '../serviceValue'
import type { SmsCodeAnswer, SessionProfile } from '../rows/session'

const profileKeys: (keyof SessionProfile)[] = [
  'YongHuID',
  'ZhiGongID',
  'ShouJiHao',
  'YiYuanMC',
  'DengLuSJ',
  'JiGuangToken',
  'Token',
  'Token2',
  'HospitalID',
  'JiGuangYYID',
  'YongHuXM',
  'YongHuTX',
  'AppBanBH',
  'ShenFenZH',
  'ZhiCheng',
  'ZhiWu',
  'ZhiWuLB',
  'ZhiGongLB',
  'AppDownLoad',
  'AppMC',
  'HaoYouTJ',
  'RongYunToken',
  'YiYuanDZCS',
  'YongHuZSID',
  'YongHuZS',
  'ErJiDLBZ',
  'YuanQuID',
  'ShiFouCKQB'
]
/** All storage keys that a sign-in writes, except `CS_...`. */
export const signInKeys: StorageKey[] = [
  ...profileKeys,
  'OpenID',
  'SheQuID',
  'SheQuMC',
  'YiYuanListJSON',
  '用户头像服务器地址'
]

/** Stores where the owner of a phone number works. */
export function storeSmsCodeAnswer({ HospitalID, SheQuID, YiYuanMC, YiYuanList }: SmsCodeAnswer): void {
  storage.set('CS_HospitalID', asText(HospitalID))
  storage.set('CS_SheQuID', asText(SheQuID))
  storage.set('SheQuID', asText(SheQuID))
  if (SheQuID) storage.set('SheQuMC', YiYuanMC)
  storage.set('YiYuanListJSON', YiYuanList)
}

/** Stores the answer to a sign-in, each field under its own name. */
export async function storeSessionProfile(answer: SessionProfile): Promise<void> {
  const profile = await decryptFields(answer, ['ZhiGongID', 'ShouJiHao', 'YongHuXM'])
  storage.set('CS_ShouCiDL', 'NO')
  for (const key of profileKeys) {
    const value = profile[key]
    // Values become texts, since they are compared and joined everywhere. Only the campus is sent back as it came.
    storage.set(key, key === 'YuanQuID' ? (value ?? '') : asText(value))
  }
  storage.set('用户头像服务器地址', profile.YongHuTX ?? '')
}
