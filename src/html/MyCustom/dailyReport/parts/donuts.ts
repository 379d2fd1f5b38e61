import { difference, figure, numberIn, round, sum, total, twoDecimals } from '@/kit/report/figures'
import { ReportOnePieData, ReportPieData } from '@/script/chartData'
import { asNumber, type Loose } from '@/script/loose'
import type { DepartmentDailySummary, DirectorDailySummary } from '@/script/rows/reports'

export interface Donut {
  name: string
  /** '' when it is not known. */
  figure: string
  /** Written after the figure and the values of the slices. */
  unit: string
  /** Written after the values of the slices in place of `unit`. */
  sliceUnit?: string
  slices: { name: string; y: number }[]
  isThin?: boolean
}

export const colours = ['#F7A35C', '#76DDFB']

type Known = number | undefined

const income = (name: string, insured: Known, selfPaid: Known): Donut => ({
  name,
  figure: twoDecimals(total(insured, selfPaid)),
  unit: '万元',
  slices: ReportPieData('医保', round(insured ?? 0), '自费', round(selfPaid ?? 0))
})

/** Never negative, even with more patients than beds. */
const restOf = (percent: number) => Math.max(0, round(100 - percent))

/** If the whole is 0, both slices are empty. */
function share(name: string, [ofPart, ofRest]: [string, string], part: Known, whole: Known): Donut {
  const isKnown = part !== undefined && whole !== undefined
  const isShare = isKnown && round(whole) !== 0
  const percent = isShare ? round((part * 100) / whole) : 0
  return {
    name,
    figure: isKnown ? (percent ? twoDecimals(percent) : '0') : '',
    unit: '%',
    slices: ReportPieData(ofPart, percent, ofRest, isShare ? restOf(percent) : 0)
  }
}

export function directorDonuts(day: DirectorDailySummary, bedsFirst = false) {
  type Area = 'MZ' | 'ZY'
  type Kind = 'ZongShouR' | 'YouXiaoSR' | 'YaoPinSR'
  const paid = (areas: Area[], kind: Kind): [Known, Known] => [
    total(...areas.map(area => day[`${area}${kind}YB`])),
    total(...areas.map(area => day[`${area}${kind}ZF`]))
  ]
  const incomes = (area: Area) => [
    income('总收入', ...paid([area], 'ZongShouR')),
    income('有效收入', ...paid([area], 'YouXiaoSR'))
  ]
  /** Herbal drugs count neither as drugs nor as income; a day may have none. */
  function drugRatio(name: string, ...areas: Area[]) {
    const herbs = sum(...areas.map(area => day[`${area}CaoYaoSR`]))
    const income = total(...paid(areas, 'ZongShouR'))
    const drugs = difference(total(...paid(areas, 'YaoPinSR')), herbs)
    return share(name, ['药品', '其他'], drugs, income && difference(income, herbs))
  }
  const visits: Donut = {
    name: '人次',
    figure: figure(total(day.MZRenCiYB, day.MZRenCiZF)),
    unit: '',
    sliceUnit: '人',
    slices: ReportPieData('医保', sum(day.MZRenCiYB), '自费', sum(day.MZRenCiZF))
  }
  const beds = share('床位使用率', ['使用', '空闲'], asNumber(day.ZYShiYongCW), asNumber(day.ZYEDingCW))
  return {
    all: [income('当日总收入', ...paid(['MZ', 'ZY'], 'ZongShouR')), drugRatio('当日药占比', 'MZ', 'ZY')],
    outpatients: [visits, ...incomes('MZ'), drugRatio('药占比', 'MZ')],
    inpatients: [
      ...(bedsFirst ? [beds, ...incomes('ZY')] : [...incomes('ZY'), beds]),
      drugRatio('药占比', 'ZY')
    ]
  }
}

const amount = (name: string, value: Loose, unit = ''): Donut => ({
  name,
  figure: figure(asNumber(value)),
  unit,
  slices: ReportOnePieData(name, sum(value))
})

function ratio(name: string, ofPart: string, value: Loose): Donut {
  const percent = numberIn(value)
  const slices = ReportPieData(ofPart, sum(percent), '其他', restOf(sum(percent)))
  return { name, figure: figure(percent), unit: '%', slices, isThin: true }
}

export const departmentDonuts = (period: DepartmentDailySummary) => ({
  outpatients: [
    amount('总收入', period.MZZongShouR, '万元'),
    { ...ratio('药占比', '药品', period.MZYaoZhanB), figure: figure(period.MZYaoZhanB).replace('%', '') },
    ratio('有效收入比', '有效收入', period.MZYouXiaoSRB),
    amount('接诊人次', period.MZJieZhenRC)
  ],
  inpatients: [
    amount('总收入', period.ZYZongShouR, '万元'),
    ratio('药占比', '药品', period.ZYYaoZhanB),
    ratio('有效收入比', '有效收入', period.ZYYouXiaoSRB),
    amount('使用强度', period.ZYShiYongQD)
  ]
})

/** Where each slice begins on its ring and how long it is, in percent. */
export function arcsOf(slices: Donut['slices']) {
  const sizes = slices.map(({ y }) => Math.max(y, 0))
  const whole = sum(...sizes) || 1
  return sizes.map((size, index) => ({
    start: (sum(...sizes.slice(0, index)) * 100) / whole,
    length: (size * 100) / whole
  }))
}
