import { asText } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import { callNumber } from '@/shell/media/apps'

export function callPatient({ BingRenSJH }: Appointment): void {
  if (asText(BingRenSJH)) callNumber(asText(BingRenSJH))
  else M_alert('病人没有预留手机号！')
}
