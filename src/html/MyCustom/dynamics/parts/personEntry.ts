import { asText, type ServiceValue } from '@/script/serviceValue'
import type { DynamicsPersonRow } from '@/script/rows/reports'

/** A line without text isn't shown. */
interface Line {
  label?: string
  text: ServiceValue
  end?: ServiceValue
}

const withSuffix = (value: ServiceValue, suffix: string) => asText(value) && `${value}${suffix}`
const withPrefix = (prefix: string, value: ServiceValue) => asText(value) && `${prefix}${value}`

/** The row of somebody with a health check, an operation or a stay. */
export function toPersonEntry(row: DynamicsPersonRow): {
  isSurgery?: boolean
  patientNumber?: ServiceValue
  lines: Line[]
} {
  if (asText(row.TiJianRQ))
    return {
      lines: [
        { text: withSuffix(row.TiJianRQ, '体检'), end: withPrefix('类别：', row.LeiBie) },
        { label: '体检单位：', text: row.DanWeiMC }
      ]
    }
  if (asText(row.ShouShuMC))
    return {
      isSurgery: true,
      patientNumber: row.ZhuYuanHao,
      lines: [
        { label: '手术：', text: row.ShouShuMC },
        { label: '申请科室：', text: row.ShenQingKSMC, end: withSuffix(row.ShouShuSMC, '手术室') },
        { label: '手术医师：', text: row.ShouShuYSXM, end: withPrefix('手术级别：', row.ShouShuJBMC) },
        { text: withSuffix(row.JinXingSJ, '开始手术') }
      ]
    }
  return {
    patientNumber: row.BingAnHao,
    lines: [
      {
        text: withSuffix(row.RuYuanRQ, '入院'),
        end: withSuffix(row.ChuYuanRQ, '出院') || withSuffix(row.ZaiYuanTS, '天')
      },
      { text: withSuffix(row.KaiShiSJ, '开始'), end: withSuffix(row.JieShuSJ, '结束') },
      { label: '科室：', text: row.KeShiMC, end: withSuffix(row.RuKeRQ, '入科') },
      { label: '病区：', text: row.BingQuMC, end: row.ChuangWei },
      { label: '诊断：', text: row.ZhenDuanMC }
    ]
  }
}
