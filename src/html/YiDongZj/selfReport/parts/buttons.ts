import { stateOf } from '@/kit/clinic/appointment'
import { asCode } from '@/script/serviceValue'
import { isAtHospital } from '@/script/parameters'
import type { Appointment } from '@/script/rows/clinic'

export type ButtonLabel = '电话' | '聊天' | '聊天历史' | '接诊' | '拒绝' | '完成'

/** Whether visits are chats without a visit record. The appointment's state then says what can be done. */
export const consultsByChat = () => isAtHospital('2016')

const buttonsByState: Record<string, ButtonLabel[]> = {
  已预约: ['接诊', '拒绝'],
  接诊中: ['聊天', '电话', '完成'],
  已完成: ['聊天历史', '电话']
}

/** The buttons in the bar below a self-report. */
export function checkChat(appointment: Appointment, isRefill: boolean): ButtonLabel[] {
  if (!isRefill && consultsByChat()) return buttonsByState[stateOf(appointment).text] ?? []
  const allButtons: ButtonLabel[] = isRefill
    ? ['拒绝', '接诊', '聊天', '电话']
    : ['电话', '聊天', '接诊', '拒绝', '完成']
  return allButtons.filter(button => button !== '聊天' || asCode(appointment.OpenID))
}
