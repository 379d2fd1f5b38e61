import { asText } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { canFinish, paramsOfWindow, visitWindow, type VisitParams } from './openVisit'

const ended: Record<string, string> = { 1: '已拒绝的问诊', 3: '已过期的问诊', 5: '已取消的问诊' }

/** Whether the appointment's state allows a call or a finish; if it has ended, the doctor is told what can't be done. */
export function mayAct(appointment: Appointment, refusal: string): boolean {
  const reason = ended[asText(appointment.DangQianZT)]
  if (reason) M_alert(`${reason} ${refusal}`)
  return canFinish(appointment)
}

/** Whether the open visit can be saved with what is ordered in it; if not, the doctor hears so before choosing. */
export function mayOrder(): boolean {
  const { type, JieZhenJson } = paramsOfWindow<VisitParams>(visitWindow)!
  if (type !== 'MZBR') return mayAct(JieZhenJson, '不能开单')
  M_alert('门诊病人信息暂不支持修改')
  return false
}
