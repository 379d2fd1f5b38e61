import { asText, type Loose } from '@/script/loose'
import type { Figures } from '@/script/rows/reports'

/** A line shows only with its text. */
interface Line {
  label?: string
  text: Loose
  end?: Loose
}

const followed = (value: Loose, word: string) => asText(value) && `${value}${word}`
const led = (label: string, value: Loose) => asText(value) && `${label}${value}`

/** What is told of somebody who came for a health check, an operation or a stay. */
export function patientEntry(row: Figures): { isSurgery?: boolean; number?: Loose; lines: Line[] } {
  if (asText(row.TiJianRQ))
    return {
      lines: [
        { text: followed(row.TiJianRQ, '体检'), end: led('类别：', row.LeiBie) },
        { label: '体检单位：', text: row.DanWeiMC }
      ]
    }
  if (asText(row.ShouShuMC))
    return {
      isSurgery: true,
      number: row.ZhuYuanHao,
      lines: [
        { label: '手术：', text: row.ShouShuMC },
        { label: '申请科室：', text: row.ShenQingKSMC, end: followed(row.ShouShuSMC, '手术室') },
        { label: '手术医师：', text: row.ShouShuYSXM, end: led('手术级别：', row.ShouShuJBMC) },
        { text: followed(row.JinXingSJ, '开始手术') }
      ]
    }
  return {
    number: row.BingAnHao,
    lines: [
      {
        text: followed(row.RuYuanRQ, '入院'),
        end: followed(row.ChuYuanRQ, '出院') || followed(row.ZaiYuanTS, '天')
      },
      { text: followed(row.KaiShiSJ, '开始'), end: followed(row.JieShuSJ, '结束') },
      { label: '科室：', text: row.KeShiMC, end: followed(row.RuKeRQ, '入科') },
      { label: '病区：', text: row.BingQuMC, end: row.ChuangWei },
      { label: '诊断：', text: row.ZhenDuanMC }
    ]
  }
}
