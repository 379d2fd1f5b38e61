import { asText } from '@/script/loose'
import { byHospital } from '@/script/parameters'
import type { Appointment } from '@/script/rows/clinic'

export type Button = '电话' | '聊天' | '聊天历史' | '接诊' | '拒绝' | '完成'

/** Where a consultation is a chat without a visit record, its state says what can be done. */
export const consultsByChat = () => byHospital({ '2016': true }, false)

const byState: Record<string, Button[]> = {
  0: ['接诊', '拒绝'],
  2: ['聊天', '电话', '完成'],
  4: ['聊天历史', '电话']
}

/** What the bar below a self-report offers. */
export function checkChat({ OpenID, DangQianZT }: Appointment, isNewer: boolean): Button[] {
  if (!isNewer && consultsByChat()) return byState[asText(DangQianZT)] ?? []
  const all: Button[] = isNewer ? ['拒绝', '接诊', '聊天', '电话'] : ['电话', '聊天', '接诊', '拒绝', '完成']
  return all.filter(button => button !== '聊天' || asText(OpenID))
}
