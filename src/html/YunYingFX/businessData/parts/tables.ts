import { plain, type Column } from '@/kit/report/columns'
import { withUnit } from '@/kit/report/figures'
import { asText, is } from '@/script/loose'
import type { Figures } from '@/script/rows/reports'

const periods = { BenRi: '本日', ZuoRi: '昨日', BenYue: '本月', ShangYue: '上月', BenNian: '本年' }

/** A column of labels, then one per period, whose fields may have a suffix. */
export const periodColumns = (label: Column, suffix = '') => [
  label,
  ...Object.entries(periods).map(([field, head]) => plain(head, field + suffix))
]

export const outpatientColumns = periodColumns({
  ...plain('', 'XiangMuMC'),
  look: row => (is(row.XiangMuMC, '门急诊总计', '出诊医生数', '专家门诊合计', '其中：') ? 'bold' : 'inner')
})

const inpatientFigures = {
  RuYuanRS: '入院人数',
  ChuYuanRS: '出院人数',
  ZaiYuanRS: '在院人数',
  KaiFangZCR: '开放总床日数',
  ZhanYongZCR: '占用总床日数',
  KongChuangShu: '空床数',
  YuZhuYRS: '预住院',
  JiaChuangShu: '加床',
  WuChuangRYS: '无床入院',
  ChuangWeiSYL: '使用率'
}

/** Turns one record per period, null if there is none yet, into one row per figure. */
export function inpatientRows(records: (Figures | null)[]): Figures[] {
  if (!records.length) return []
  return Object.entries(inpatientFigures).map(([field, XiangMuMC]) => {
    const unit = field === 'ChuangWeiSYL' ? '%' : ''
    const cells = Object.keys(periods).map((period, index) => [
      period,
      withUnit(records[index]?.[field], unit)
    ])
    return { XiangMuMC, ...Object.fromEntries(cells) }
  })
}

/** The operations that count in the national assessment; one answer holds the rows of all three kinds. */
export const performanceKinds = [
  { title: '绩效4类', suffix: 'jx4l', others: ['绩效微创总计', '绩效4类微创总计'], needs: 'BenRijx4l' },
  { title: '绩效微创', suffix: 'jxwc', others: ['绩效4类总计', '绩效4类微创总计'], needs: 'BenRijxwc' },
  { title: '绩效4类微创', suffix: 'jx4lsc', others: ['绩效4类总计', '绩效微创总计', '其中包含绩效4类微创'] }
]

export function performanceTable(rows: Figures[], kind: number) {
  const { suffix, others, needs } = performanceKinds[kind]
  return {
    columns: periodColumns(plain('', 'KeShiMC'), suffix),
    rows: rows.filter(
      row => !others.includes(asText(row.KeShiMC)) && (!needs || (row[needs] ?? null) !== null)
    )
  }
}
