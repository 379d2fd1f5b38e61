import { asText } from '@/script/loose'
import type { LabResultRow, LabTrendRow } from '@/script/rows/labs'
import { renderTime } from '@/script/serverDates'
import type { LineChart } from '../charts/chart'
import { writtenValue } from './numbers'
import { compareToRange, plainUnit, rangeOf, wholeRange } from './range'

const marks = { high: { color: '#e51c23' }, low: { color: '#0b2a8f', symbol: 'diamond' }, '': {} } as const

/** Text for a value in another unit than the others, as "480 ng/mL" among mg/L. Their range doesn't apply to it. */
function withOtherUnit({ JianYanJG, DanWei }: LabTrendRow, usual: string) {
  const differs = DanWei && usual && asText(JianYanJG) && plainUnit(DanWei) !== plainUnit(usual)
  return differs ? { text: `${asText(JianYanJG)} ${DanWei}`, unit: '' } : {}
}

/** Adds the whole range from the report that a trend was opened from. The trend's own rows may lack it. */
export const withWholeRange = (row: LabTrendRow, { DanWei, CanKaoFW }: Partial<LabResultRow>): LabTrendRow =>
  asText(row.CanKaoFW) || plainUnit(row.DanWei) !== plainUnit(DanWei) ? row : { ...row, CanKaoFW }

/**
 * The trend of a laboratory value: its results by date, the normal range, and colours for results outside. An unknown
 * bound has no line: drawn at the highest result, it would make that look just normal.
 */
export function labTrend(rows: LabTrendRow[], isByFlag: boolean): LineChart {
  const [first] = rows as [LabTrendRow]
  const unit = first.DanWei ?? ''
  const [low, high] = [asText(first.CanKaoXX), asText(first.CanKaoSX)]
  const reference = wholeRange(first) ?? (low ? `${low}-${high}` : asText(first.CanKaoFW))
  const range = isByFlag ? {} : rangeOf(first)
  const points = rows.map(row => {
    const otherUnit = withOtherUnit(row, unit)
    const mark = otherUnit.unit === undefined && marks[compareToRange(row, range)]
    return { ...mark, ...writtenValue(row.JianYanJG), ...otherUnit }
  })
  const shown = points.flatMap(({ value, text }) => (value === undefined ? [] : { value, text }))
  const numbers = shown.map(({ value }) => value)
  const [lowest, highest] = [Math.min(0, ...numbers), Math.max(0, ...numbers)]
  const limits = [
    { value: range.high, color: '#f00' },
    { value: range.low, color: '#0f0' }
  ].flatMap(({ value, color }) => (value === undefined ? [] : { value, color }))
  return {
    title: first.ZhongWenMC,
    subtitle: !isByFlag && reference ? `参考范围：${reference}` : '',
    categories: rows.map(row => renderTime(row.JianYanRQ)),
    scales: [{ title: `单位：${unit}`, min: lowest * 1.1, max: highest * 1.1 }],
    lines: [{ unit, points }],
    step: 8 * Math.max(5, ...shown.map(({ value, text = value }) => String(text).length)),
    ...(limits.length && { limits, band: [range.low ?? lowest, range.high ?? Math.max(highest, range.low!)] })
  }
}

/** The trend for `LabTable`, which judges by the range at every hospital and names both bounds in the subtitle. */
export function rangeTrend(rows: LabTrendRow[]): LineChart {
  const chart = labTrend(rows, false)
  const { CanKaoXX, CanKaoSX, DanWei } = rows[0]
  const [low, high] = [asText(CanKaoXX), asText(CanKaoSX)]
  return {
    ...chart,
    subtitle: (low && `参考下限：${low}`) + (high && `~参考上限：${high}`),
    scales: [{ ...chart.scales[0], title: `DanWei：${asText(DanWei)}` }]
  }
}
