import { plainColumn, type Column } from '@/kit/report/columns'
import { withUnit } from '@/kit/report/figures'
import { equals } from '@/script/serviceValue'
import type { ReportFigures } from '@/script/rows/reports'

const periodNameByField = { BenRi: '本日', ZuoRi: '昨日', BenYue: '本月', ShangYue: '上月', BenNian: '本年' }

/** A column of labels, then one per period, whose fields may have a suffix. */
export const periodColumns = (labelColumn: Column, fieldSuffix = '') => [
  labelColumn,
  ...Object.entries(periodNameByField).map(([field, head]) => plainColumn(head, field + fieldSuffix))
]

export const outpatientColumns = periodColumns({
  ...plainColumn('', 'XiangMuMC'),
  classOf: row =>
    equals(row.XiangMuMC, '门急诊总计', '出诊医生数', '专家门诊合计', '其中：') ? 'bold' : 'inner'
})

const figureNameByField = {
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
export function toInpatientRows(records: (ReportFigures | null)[]): ReportFigures[] {
  if (!records.length) return []
  return Object.entries(figureNameByField).map(([field, XiangMuMC]) => {
    const unit = field === 'ChuangWeiSYL' ? '%' : ''
    const cells = Object.keys(periodNameByField).map((periodField, index) => [
      periodField,
      withUnit(records[index]?.[field], unit)
    ])
    return { XiangMuMC, ...Object.fromEntries(cells) }
  })
}

/** The operations that count in the national assessment; one answer holds the rows of all three kinds. */
export const assessmentKinds = [
  {
    title: '绩效4类',
    fieldSuffix: 'jx4l',
    excludedRowNames: ['绩效微创总计', '绩效4类微创总计'],
    requiredField: 'BenRijx4l'
  },
  {
    title: '绩效微创',
    fieldSuffix: 'jxwc',
    excludedRowNames: ['绩效4类总计', '绩效4类微创总计'],
    requiredField: 'BenRijxwc'
  },
  {
    title: '绩效4类微创',
    fieldSuffix: 'jx4lsc',
    excludedRowNames: ['绩效4类总计', '绩效微创总计', '其中包含绩效4类微创']
  }
]

export function assessmentTable(rows: ReportFigures[], assessmentKindIndex: number) {
  const { fieldSuffix, excludedRowNames, requiredField } = assessmentKinds[assessmentKindIndex]
  return {
    columns: periodColumns(plainColumn('', 'KeShiMC'), fieldSuffix),
    rows: rows.filter(
      row =>
        !equals(row.KeShiMC, ...excludedRowNames) && (!requiredField || (row[requiredField] ?? null) !== null)
    )
  }
}
