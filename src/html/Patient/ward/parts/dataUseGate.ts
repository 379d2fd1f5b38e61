import { asCode, type ServiceValue } from '@/script/serviceValue'
import { session } from '@/script/session'
import { settings } from '@/script/settings'

/** Whether patients only show once the user has been allowed to use their data outside the hospital. */
export function needsDataApproval(): boolean {
  const staffIds = settings.CS_ShuJuSPGongHao[session('CS_HospitalID')]?.split(/[\s,，]+/) ?? []
  return staffIds.includes('*') || staffIds.includes(session('ZhiGongID'))
}

/** State of an application to use patients' data: null if there is none, '0' if nobody has decided it yet. */
export const applicationStateOf = ({ ShenPiZT }: { ShenPiZT?: ServiceValue }) =>
  (ShenPiZT ?? null) === null ? null : asCode(ShenPiZT) || '0'
