import { stateOf } from '@/kit/clinic/appointment'
import { asText } from '@/script/loose'
import { atHospital } from '@/script/parameters'
import type { Appointment } from '@/script/rows/clinic'

export type Button = '电话' | '聊天' | '聊天历史' | '接诊' | '拒绝' | '完成'

/** Whether consultations are chats without a visit record. Their state then says what can be done. */
export const consultsByChat = () => atHospital('2016')

const byState: Record<string, Button[]> = {
  已预约: ['接诊', '拒绝'],
  接诊中: ['聊天', '电话', '完成'],
  已完成: ['聊天历史', '电话']
}

/** The buttons in the bar below a self-report. */
export function checkChat(appointment: Appointment, isNewer: boolean): Button[] {
  if (!isNewer && consultsByChat()) return byState[stateOf(appointment).text] ?? []
  const all: Button[] = isNewer ? ['拒绝', '接诊', '聊天', '电话'] : ['电话', '聊天', '接诊', '拒绝', '完成']
  return all.filter(button => button !== '聊天' || asText(appointment.OpenID))
}
