import { asText } from '@/script/serviceValue'
import type { LabResultRow, LabTrendRow } from '@/script/rows/labs'
import { renderTime } from '@/script/serverDates'
import type { LineChart, Point } from '../charts/chart'
import { readValue } from './numbers'
import { compareToRange, normaliseUnit, rangeOf, referenceOf, type ReferenceRange } from './range'

const pointStyles = {
  high: { color: '#e51c23' },
  low: { color: '#0b2a8f', symbol: 'diamond' },
  '': {}
} as const

/** Whether a row is in another unit than the others, as "480 ng/mL" among mg/L. Its range isn't theirs. */
const hasOtherUnit = ({ DanWei }: LabTrendRow, usualUnit: string): boolean =>
  !!(DanWei && usualUnit) && normaliseUnit(DanWei) !== normaliseUnit(usualUnit)

function toPoint(row: LabTrendRow, usualUnit: string, range: ReferenceRange): Point {
  const point = readValue(row.JianYanJG)
  return asText(row.JianYanJG) && hasOtherUnit(row, usualUnit)
    ? { ...point, text: `${asText(row.JianYanJG)} ${row.DanWei}`, unit: '' }
    : { ...pointStyles[compareToRange(row, range)], ...point }
}

/** Adds the whole range from the report that a trend was opened from. The trend's own rows may lack it. */
export const withWholeRange = (row: LabTrendRow, { DanWei, CanKaoFW }: Partial<LabResultRow>): LabTrendRow =>
  asText(row.CanKaoFW) || normaliseUnit(row.DanWei) !== normaliseUnit(DanWei) ? row : { ...row, CanKaoFW }

/** Whether a range has only bounds that the other one has too, or none. */
const isPartOf = (range: ReferenceRange, { low, high, excludedBounds }: ReferenceRange) =>
  (range.low ?? low) === low &&
  (range.high ?? high) === high &&
  String(range.excludedBounds ?? excludedBounds) === String(excludedBounds)

/**
 * The ranges of results in the usual unit. `completeRange` helps where a row has none that can be read, or lacks a
 * bound: the first range that completes it counts, because a critical value would look normal without. `rangeRow` is a
 * row with the range of all results; undefined if they have several.
 */
function findRanges(rows: LabTrendRow[]) {
  const unit = asText(rows[0].DanWei)
  const ownRanges = rows.filter(row => !hasOtherUnit(row, unit)).map(rangeOf)
  const distinctRanges = [...new Map(ownRanges.map(range => [JSON.stringify(range), range])).values()]
  const completeRange = (ownRange: ReferenceRange) =>
    distinctRanges.reduce((range, other) => (isPartOf(range, other) ? other : range), ownRange)
  const [commonRange, ...otherRanges] = new Set(
    distinctRanges.map(range => JSON.stringify(completeRange(range)))
  )
  const rangeRow = otherRanges.length
    ? undefined
    : rows.find(row => JSON.stringify(rangeOf(row)) === commonRange)
  return { completeRange, rangeRow }
}

function referenceTextOf(row: LabTrendRow): string {
  const [low, high] = [asText(row.CanKaoXX), asText(row.CanKaoSX)]
  return referenceOf(row).wholeText ?? (low ? `${low}-${high}` : asText(row.CanKaoFW))
}

/**
 * The trend of a laboratory value: its results by date, the normal range, and colours for results outside. An unknown
 * bound has no line: drawn at the highest result, it would make that look just normal. If the range has changed, none
 * is drawn, because a result outside its own range might lie within the other.
 */
export function createTrendChart(rows: LabTrendRow[], ignoresRange: boolean): LineChart {
  const [firstRow] = rows as [LabTrendRow]
  const unit = firstRow.DanWei ?? ''
  const ranges = ignoresRange ? undefined : findRanges(rows)
  const rangeRow = ranges?.rangeRow
  const range = rangeRow ? rangeOf(rangeRow) : {}
  const referenceText = rangeRow && referenceTextOf(rangeRow)
  const points = rows.map(row => toPoint(row, unit, ranges ? ranges.completeRange(rangeOf(row)) : {}))
  const valuePoints = points.flatMap(({ value, text }) => (value === undefined ? [] : { value, text }))
  const numbers = valuePoints.map(({ value }) => value)
  const [lowest, highest] = [Math.min(0, ...numbers), Math.max(0, ...numbers)]
  const limits = [
    { value: range.high, color: '#f00' },
    { value: range.low, color: '#0f0' }
  ].flatMap(({ value, color }) => (value === undefined ? [] : { value, color }))
  return {
    title: firstRow.ZhongWenMC,
    subtitle: referenceText ? `参考范围：${referenceText}` : '',
    categories: rows.map(row => renderTime(row.JianYanRQ)),
    scales: [{ title: `单位：${unit}`, min: lowest * 1.1, max: highest * 1.1 }],
    lines: [{ unit, points }],
    pointWidth: 8 * Math.max(5, ...valuePoints.map(({ value, text = value }) => String(text).length)),
    ...(limits.length && {
      limits,
      shadedRange: [range.low ?? lowest, range.high ?? Math.max(highest, range.low!)]
    })
  }
}

/** The trend for `LabTable`, which judges by the range at every hospital and names both bounds in the subtitle. */
export function createRangeTrendChart(rows: LabTrendRow[]): LineChart {
  const chart = createTrendChart(rows, false)
  const { rangeRow } = findRanges(rows)
  const [low, high] = [asText(rangeRow?.CanKaoXX), asText(rangeRow?.CanKaoSX)]
  return {
    ...chart,
    subtitle: (low && `参考下限：${low}`) + (high && `~参考上限：${high}`),
    scales: [{ ...chart.scales[0], title: `DanWei：${asText(rows[0].DanWei)}` }]
  }
}
