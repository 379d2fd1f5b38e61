import type { LineChart } from '@/kit/charts/chart'
import { numberIn, twoDecimalText } from '@/kit/report/figures'
import type { ActionKey } from '@/script/actions'
import { ReportLineData } from '@/script/chartData'
import { asText, type ServiceValue } from '@/script/serviceValue'
import type { ReportTrendAnswer } from '@/script/rows/reports'
import type { StorageKeyOf } from '@/shell/storage'
import { chartColours } from './donuts'

export interface Trend {
  action: ActionKey
  periodStorageKey: StorageKeyOf<number>
  /** What can be shown: the request field, its storage key, and its value for each label. */
  kindFilter?: { field: string; storageKey: StorageKeyOf<string>; valueByLabel: Record<string, string> }
  /** The fields of the report day's figures, by their labels. */
  fieldByLabel: Record<string, string>
  unit: '人次' | '万元' | '%'
  /** Title of the scale; absent: the unit. */
  scaleTitle?: string
  /** The page with the same figures by department. */
  departmentsPage: string
  /** Sample figures, shown until something is chosen. */
  sampleAnswer?: ReportTrendAnswer
}

/** What the trends of outpatients and inpatients have in common. */
export const incomeTrend = (storageKey: StorageKeyOf<string>) =>
  ({
    kindFilter: {
      field: 'ShouRuLX',
      storageKey,
      valueByLabel: { '总 收 入': '总收入', 有效收入: '有效收入' }
    },
    fieldByLabel: { '总收入(万元)': 'ZongShouR', '有效收入(万元)': 'YouXiaoSR' },
    unit: '万元'
  }) satisfies Partial<Trend>
export const drugRatioTrend = {
  fieldByLabel: { 药占比: 'YaoZhanBi' },
  unit: '%',
  scaleTitle: '百分比'
} satisfies Partial<Trend>

/** The growth since last year: 100% from 0 to anything else, empty if either figure is missing. */
export function growthText(total: ServiceValue, lastYearTotal: ServiceValue): string {
  const [currentTotal, previousTotal] = [numberIn(total), numberIn(lastYearTotal)]
  if (currentTotal === undefined || previousTotal === undefined) return ''
  if (!previousTotal) return currentTotal ? '100%' : '0%'
  return `${twoDecimalText(((currentTotal - previousTotal) * 100) / Math.abs(previousTotal))}%`
}

export function createTrendChart(
  { unit, scaleTitle = unit }: Pick<Trend, 'unit' | 'scaleTitle'>,
  periodCode: number,
  answer?: ReportTrendAnswer
): LineChart {
  const lines = ReportLineData(answer?.YearData, answer?.LastYearData).map(({ name, data }) => ({
    name,
    values: (data ?? []).map(numberIn)
  }))
  const hasNegativeValues = lines.some(({ values }) => values.some(value => value! < 0))
  // No line leads to a value between two missing ones, so only a point can show it.
  const hasIsolatedValue = (values: (number | undefined)[]) =>
    values.some(
      (value, index) => value !== undefined && (values[index - 1] ?? values[index + 1]) === undefined
    )
  return {
    categories: (answer?.XData ?? []).map(asText),
    scales: [{ title: scaleTitle, min: hasNegativeValues ? undefined : 0, hasWholeNumbers: unit === '人次' }],
    lines: lines.map(({ name, values }, index) => ({
      name,
      color: chartColours[index],
      unit,
      drawnParts: periodCode === 1 || hasIsolatedValue(values) ? 'lineAndPoints' : 'line',
      points: values.map(value => ({ value, ...(unit !== '人次' && { text: twoDecimalText(value) }) }))
    }))
  }
}
