import { session } from '@/script/session'
import { settings } from '@/script/settings'

/** Whether patients only show once the user has been allowed to use their data outside the hospital. */
export function needsDataApproval(): boolean {
  const staffIds = settings.CS_ShuJuSPGongHao[session('CS_HospitalID')]?.split(/[\s,，]+/) ?? []
  return staffIds.includes('*') || staffIds.includes(session('ZhiGongID'))
}
