import { storage } from '@/shell/storage'
import { decryptedFields } from '../encryptedFields'
import type { SessionProfile } from '../rows/session'

export const sessionKeys: string[] = [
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

/** Keeps what a sign-in answers, each member under its own name. */
export async function keepSessionProfile(answer: SessionProfile): Promise<void> {
  const profile = await decryptedFields(answer, ['ZhiGongID', 'ShouJiHao', 'YongHuXM'])
  storage.set('CS_ShouCiDL', 'NO')
  for (const key of sessionKeys) storage.set(key, profile[key as keyof SessionProfile] ?? '')
  storage.set('用户头像服务器地址', profile.YongHuTX ?? '')
}
