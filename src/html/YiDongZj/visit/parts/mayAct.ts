import { asText, is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'

const ended: Record<string, string> = { 1: '已拒绝的问诊', 3: '已过期的问诊', 5: '已取消的问诊' }

/** Whether the appointment's state allows a call or a finish; if it has ended, the doctor is told what can't be done. */
export function mayAct({ DangQianZT }: Appointment, refusal: string): boolean {
  const reason = ended[asText(DangQianZT)]
  if (reason) M_alert(`${reason} ${refusal}`)
  return is(DangQianZT, 0, 2, 4)
}
