import { asCode } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { canEditVisit, paramsOfWindow, visitWindowName, type VisitParams } from './openVisit'

const endedStateTexts: Record<string, string> = { 1: '已拒绝的问诊', 3: '已过期的问诊', 5: '已取消的问诊' }

/**
 * Whether the appointment's state allows calls, orders and the end of the visit. If it was refused, cancelled or has
 * expired, an alert says so with the `refusalText`.
 */
export function mayContinueVisit(appointment: Appointment, refusalText: string): boolean {
  const endedStateText = endedStateTexts[asCode(appointment.DangQianZT)]
  if (endedStateText) M_alert(`${endedStateText} ${refusalText}`)
  return canEditVisit(appointment)
}

/** Whether orders can still be saved with the open visit. If not, an alert says so before the doctor chooses any. */
export function mayOrder(): boolean {
  const { type, JieZhenJson } = paramsOfWindow<VisitParams>(visitWindowName)!
  if (type !== 'MZBR') return mayContinueVisit(JieZhenJson, '不能开单')
  M_alert('门诊病人信息暂不支持修改')
  return false
}
