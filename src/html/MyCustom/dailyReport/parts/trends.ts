import type { LineChart } from '@/kit/charts/chart'
import { numberIn, twoDecimals } from '@/kit/report/figures'
import type { ActionKey } from '@/script/actions'
import { ReportLineData } from '@/script/chartData'
import { asText, type Loose } from '@/script/loose'
import type { ReportTrendAnswer } from '@/script/rows/reports'
import type { KeyOf } from '@/shell/storage'
import { colours } from './donuts'

export interface Trend {
  action: ActionKey
  /** Storage key of the chosen period. */
  periodKey: KeyOf<number>
  /** What can be shown: the request field, its storage key, and its value for each label. */
  kinds?: { field: string; key: KeyOf<string>; values: Record<string, string> }
  /** The fields of the report day's figures, by their labels. */
  tiles: Record<string, string>
  unit: '人次' | '万元' | '%'
  /** Title of the scale; absent: the unit. */
  scale?: string
  /** The page with the same figures by department. */
  departments: string
  /** Sample figures, shown until something is chosen. */
  sample?: ReportTrendAnswer
}

/** What the trends of outpatients and inpatients have in common. */
export const incomeTrend = (key: KeyOf<string>) =>
  ({
    kinds: { field: 'ShouRuLX', key, values: { '总 收 入': '总收入', 有效收入: '有效收入' } },
    tiles: { '总收入(万元)': 'ZongShouR', '有效收入(万元)': 'YouXiaoSR' },
    unit: '万元'
  }) satisfies Partial<Trend>
export const drugRatioTrend = {
  tiles: { 药占比: 'YaoZhanBi' },
  unit: '%',
  scale: '百分比'
} satisfies Partial<Trend>

/** The growth since last year: 100% from 0 to anything else, empty if either figure is missing. */
export function growthText(total: Loose, lastYear: Loose): string {
  const [current, previous] = [numberIn(total), numberIn(lastYear)]
  if (current === undefined || previous === undefined) return ''
  if (!previous) return current ? '100%' : '0%'
  return `${twoDecimals(((current - previous) * 100) / Math.abs(previous))}%`
}

export function trendChart(
  { unit, scale = unit }: Pick<Trend, 'unit' | 'scale'>,
  period: number,
  answer?: ReportTrendAnswer
): LineChart {
  const lines = ReportLineData(answer?.YearData, answer?.LastYearData).map(({ name, data }) => ({
    name,
    values: (data ?? []).map(numberIn)
  }))
  const isNegative = lines.some(({ values }) => values.some(value => value! < 0))
  // No line leads to a value between two missing ones, so only a point can show it.
  const hasIsolated = (values: (number | undefined)[]) =>
    values.some((value, at) => value !== undefined && (values[at - 1] ?? values[at + 1]) === undefined)
  return {
    categories: (answer?.XData ?? []).map(asText),
    scales: [{ title: scale, min: isNegative ? undefined : 0, isWhole: unit === '人次' }],
    lines: lines.map(({ name, values }, index) => ({
      name,
      color: colours[index],
      unit,
      bare: period === 1 || hasIsolated(values) ? 'points' : 'line',
      points: values.map(value => ({ value, ...(unit !== '人次' && { text: twoDecimals(value) }) }))
    }))
  }
}
