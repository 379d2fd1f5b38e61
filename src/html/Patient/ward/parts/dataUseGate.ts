import { session } from '@/script/session'
import { settings } from '@/script/settings'

/** Whether the user sees patients only after an approval to use their data outside the hospital. */
export function needsApproval(): boolean {
  const staff = settings.CS_ShuJuSPGongHao[session('CS_HospitalID')]?.split(/[\s,，]+/) ?? []
  return staff.includes('*') || staff.includes(session('ZhiGongID'))
}
