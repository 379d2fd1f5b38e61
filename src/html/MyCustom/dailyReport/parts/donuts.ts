import {
  differenceIfComplete,
  figureText,
  numberIn,
  roundToTwoDecimals,
  sumIgnoringMissing,
  sumIfComplete,
  twoDecimalText
} from '@/kit/report/figures'
import { ReportOnePieData, ReportPieData } from '@/script/chartData'
import { asNumber, type ServiceValue } from '@/script/serviceValue'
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

export const chartColours = ['#F7A35C', '#76DDFB']

type OptionalNumber = number | undefined

const incomeDonut = (name: string, insuredIncome: OptionalNumber, selfPaidIncome: OptionalNumber): Donut => ({
  name,
  figure: twoDecimalText(sumIfComplete(insuredIncome, selfPaidIncome)),
  unit: '万元',
  slices: ReportPieData(
    '医保',
    roundToTwoDecimals(insuredIncome ?? 0),
    '自费',
    roundToTwoDecimals(selfPaidIncome ?? 0)
  )
})

/** Never negative, even with more patients than beds. */
const remainingPercent = (percent: number) => Math.max(0, roundToTwoDecimals(100 - percent))

/** If the whole is 0, both slices are empty. */
function shareDonut(
  name: string,
  [partName, restName]: [string, string],
  part: OptionalNumber,
  whole: OptionalNumber
): Donut {
  const hasBothValues = part !== undefined && whole !== undefined
  const hasShare = hasBothValues && roundToTwoDecimals(whole) !== 0
  const percent = hasShare ? roundToTwoDecimals((part * 100) / whole) : 0
  return {
    name,
    figure: hasBothValues ? (percent ? twoDecimalText(percent) : '0') : '',
    unit: '%',
    slices: ReportPieData(partName, percent, restName, hasShare ? remainingPercent(percent) : 0)
  }
}

export function directorDonuts(summary: DirectorDailySummary, showsBedsFirst = false) {
  type PatientGroup = 'MZ' | 'ZY'
  type IncomeKind = 'ZongShouR' | 'YouXiaoSR' | 'YaoPinSR'
  const paidAmountsOf = (
    patientGroups: PatientGroup[],
    incomeKind: IncomeKind
  ): [OptionalNumber, OptionalNumber] => [
    sumIfComplete(...patientGroups.map(group => summary[`${group}${incomeKind}YB`])),
    sumIfComplete(...patientGroups.map(group => summary[`${group}${incomeKind}ZF`]))
  ]
  const incomeDonutsOf = (patientGroup: PatientGroup) => [
    incomeDonut('总收入', ...paidAmountsOf([patientGroup], 'ZongShouR')),
    incomeDonut('有效收入', ...paidAmountsOf([patientGroup], 'YouXiaoSR'))
  ]
  /** Herbal drugs count neither as drugs nor as income; a day may have none. */
  function drugRatioDonut(name: string, ...patientGroups: PatientGroup[]) {
    const herbIncome = sumIgnoringMissing(...patientGroups.map(group => summary[`${group}CaoYaoSR`]))
    const totalIncome = sumIfComplete(...paidAmountsOf(patientGroups, 'ZongShouR'))
    const drugIncome = differenceIfComplete(
      sumIfComplete(...paidAmountsOf(patientGroups, 'YaoPinSR')),
      herbIncome
    )
    return shareDonut(
      name,
      ['药品', '其他'],
      drugIncome,
      totalIncome && differenceIfComplete(totalIncome, herbIncome)
    )
  }
  const visitsDonut: Donut = {
    name: '人次',
    figure: figureText(sumIfComplete(summary.MZRenCiYB, summary.MZRenCiZF)),
    unit: '',
    sliceUnit: '人',
    slices: ReportPieData(
      '医保',
      sumIgnoringMissing(summary.MZRenCiYB),
      '自费',
      sumIgnoringMissing(summary.MZRenCiZF)
    )
  }
  const bedsDonut = shareDonut(
    '床位使用率',
    ['使用', '空闲'],
    asNumber(summary.ZYShiYongCW),
    asNumber(summary.ZYEDingCW)
  )
  return {
    wholeHospital: [
      incomeDonut('当日总收入', ...paidAmountsOf(['MZ', 'ZY'], 'ZongShouR')),
      drugRatioDonut('当日药占比', 'MZ', 'ZY')
    ],
    outpatients: [visitsDonut, ...incomeDonutsOf('MZ'), drugRatioDonut('药占比', 'MZ')],
    inpatients: [
      ...(showsBedsFirst ? [bedsDonut, ...incomeDonutsOf('ZY')] : [...incomeDonutsOf('ZY'), bedsDonut]),
      drugRatioDonut('药占比', 'ZY')
    ]
  }
}

const amountDonut = (name: string, value: ServiceValue, unit = ''): Donut => ({
  name,
  figure: figureText(asNumber(value)),
  unit,
  slices: ReportOnePieData(name, sumIgnoringMissing(value))
})

function ratioDonut(name: string, partName: string, value: ServiceValue): Donut {
  const percent = numberIn(value)
  const slices = ReportPieData(
    partName,
    sumIgnoringMissing(percent),
    '其他',
    remainingPercent(sumIgnoringMissing(percent))
  )
  return { name, figure: figureText(percent), unit: '%', slices, isThin: true }
}

export const departmentDonuts = (summary: DepartmentDailySummary) => ({
  outpatients: [
    amountDonut('总收入', summary.MZZongShouR, '万元'),
    {
      ...ratioDonut('药占比', '药品', summary.MZYaoZhanB),
      figure: figureText(summary.MZYaoZhanB).replace('%', '')
    },
    ratioDonut('有效收入比', '有效收入', summary.MZYouXiaoSRB),
    amountDonut('接诊人次', summary.MZJieZhenRC)
  ],
  inpatients: [
    amountDonut('总收入', summary.ZYZongShouR, '万元'),
    ratioDonut('药占比', '药品', summary.ZYYaoZhanB),
    ratioDonut('有效收入比', '有效收入', summary.ZYYouXiaoSRB),
    amountDonut('使用强度', summary.ZYShiYongQD)
  ]
})

/** Where each slice begins on its ring and how long it is, in percent. */
export function arcsOf(slices: Donut['slices']) {
  const sizes = slices.map(({ y: value }) => Math.max(value, 0))
  const totalSize = sumIgnoringMissing(...sizes) || 1
  return sizes.map((size, index) => ({
    startPercent: (sumIgnoringMissing(...sizes.slice(0, index)) * 100) / totalSize,
    lengthPercent: (size * 100) / totalSize
  }))
}
