import { asNumber, type ServiceValue } from '@/script/serviceValue'
import type { VitalSignField } from '@/script/rows/visit'

/** `name` is a sign's name for the keypad, `eventField` its field in the event from the editor. */
export const vitalSigns: { title: string; name: string; field: VitalSignField; eventField: string }[] = [
  { title: '体重(公斤)', name: '体重', field: 'TiZhong', eventField: 'tizhong' },
  { title: '体温(℃)', name: '体温', field: 'TiWen', eventField: 'tiwen' },
  { title: '心率脉搏(次/分)', name: '心率脉搏', field: 'XinLv', eventField: 'xinlv' },
  { title: '呼吸(次/分)', name: '呼吸', field: 'HuXi', eventField: 'huxi' },
  { title: '收缩压(mmHg)', name: '收缩压', field: 'ShouSuoYa', eventField: 'shousuoya' },
  { title: '舒张压(mmHg)', name: '舒张压', field: 'ShuZhangYa', eventField: 'shuzhangya' },
  { title: '指脉氧饱和度(%)', name: '指脉氧饱和度', field: 'ZhiMaiYang', eventField: 'yangzhibhd' }
]

/** Removes the 0 that a service may send for an unmeasured sign. A visit would show a heart rate of 0. */
export function withoutZeros<Signs extends Partial<Record<VitalSignField, ServiceValue>>>(
  signs: Signs
): Signs {
  const zeroSigns = vitalSigns.filter(({ field }) => asNumber(signs[field]) === 0)
  return { ...signs, ...Object.fromEntries(zeroSigns.map(({ field }) => [field, null])) }
}
