import { asText } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { canFinish, paramsOfWindow, visitWindow, type VisitParams } from './openVisit'

const ended: Record<string, string> = { 1: '已拒绝的问诊', 3: '已过期的问诊', 5: '已取消的问诊' }

/**
 * Whether the appointment's state allows calls, orders and the end of the visit. If it was refused, cancelled or has
 * expired, an alert says so with the `refusal`.
 */
export function mayAct(appointment: Appointment, refusal: string): boolean {
  const reason = ended[asText(appointment.DangQianZT)]
  if (reason) M_alert(`${reason} ${refusal}`)
  return canFinish(appointment)
}

/** Whether orders can still be saved with the open visit. If not, an alert says so before the doctor chooses any. */
export function mayOrder(): boolean {
  const { type, JieZhenJson } = paramsOfWindow<VisitParams>(visitWindow)!
  if (type !== 'MZBR') return mayAct(JieZhenJson, '不能开单')
  M_alert('门诊病人信息暂不支持修改')
  return false
}
