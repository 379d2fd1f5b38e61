import { asNumber, type Loose } from '@/script/loose'
import type { VitalSign } from '@/script/rows/visit'

/** `name` is a sign's name for the keypad, `sent` its field in the event from the editor. */
export const vitalSigns: { title: string; name: string; field: VitalSign; sent: string }[] = [
  { title: '体重(公斤)', name: '体重', field: 'TiZhong', sent: 'tizhong' },
  { title: '体温(℃)', name: '体温', field: 'TiWen', sent: 'tiwen' },
  { title: '心率脉搏(次/分)', name: '心率脉搏', field: 'XinLv', sent: 'xinlv' },
  { title: '呼吸(次/分)', name: '呼吸', field: 'HuXi', sent: 'huxi' },
  { title: '收缩压(mmHg)', name: '收缩压', field: 'ShouSuoYa', sent: 'shousuoya' },
  { title: '舒张压(mmHg)', name: '舒张压', field: 'ShuZhangYa', sent: 'shuzhangya' },
  { title: '指脉氧饱和度(%)', name: '指脉氧饱和度', field: 'ZhiMaiYang', sent: 'yangzhibhd' }
]

/** Removes the 0 that a service may send for an unmeasured sign. A visit would show a heart rate of 0. */
export function withoutZeros<Signs extends Partial<Record<VitalSign, Loose>>>(signs: Signs): Signs {
  const zeros = vitalSigns.filter(({ field }) => asNumber(signs[field]) === 0)
  return { ...signs, ...Object.fromEntries(zeros.map(({ field }) => [field, null])) }
}
