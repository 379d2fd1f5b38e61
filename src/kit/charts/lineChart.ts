import type { LineSeriesOption } from 'echarts/charts'
import { valueWithUnit } from '@/script/values'
import type { Line, LineChart, Options, Point } from './chart'
import { textColorOf, keepApart, sideOf } from './labels'
import { endsOf, HOUR, xOf, SIDE, timeMarks, usualWidth, type Stretch } from './places'
import { verticalEdges, valueAxes } from './scales'
import { besideTouch, textBox } from './textBox'

/** "MM-dd HH时" in UTC. */
export const timeText = (time: number) => `${new Date(time).toISOString().slice(5, 13).replace('T', ' ')}时`
const symbols = { circle: 'circle', square: 'rect', diamond: 'diamond', triangle: 'triangle' }

/** Edges that leave room for the labels of the scales. */
const fittedEdges = {
  bottom: 8,
  left: 8,
  right: 16,
  outerBoundsMode: 'same',
  outerBoundsContain: 'axisLabel'
} as const
/** Edges of a long chart, whose scales stand beside it: room for the labels at its ends. Fitted edges are slow. */
const fixedEdges = { left: SIDE, right: SIDE, outerBoundsMode: 'none' } as const

/** Symbols and values are drawn only within the `detailed` stretch. */
export function lineOptions(
  chart: LineChart,
  legendSide: 'left' | 'right' = 'left',
  detailed?: Stretch,
  height = 300
): Options {
  const [from, to] = detailed ? endsOf(chart, detailed) : [-Infinity, Infinity]
  const isDetailed = (place: number) => place >= from && place <= to
  const marks = chart.categories ? {} : { customValues: timeMarks(chart, detailed ?? [0, 1]) }
  const [first, last] = endsOf(chart, [0, 1])
  const { categories, breaksAt, isNewestFirst, lines, step } = chart
  const formatter = breaksAt ? (text: string) => text.replace(breaksAt, '\n') : undefined
  const vertical = verticalEdges(chart)
  const labelLayout = keepApart(lines.length, vertical.top - 12, height - vertical.bottom)
  const width = usualWidth(chart)
  const edge = `${(100 * SIDE) / width}%`
  const scales = valueAxes(chart).map(axis =>
    step ? { ...axis, name: '', axisLabel: { show: false } } : axis
  )
  return {
    useUTC: true,
    animation: false,
    grid: { ...vertical, ...(step ? fixedEdges : fittedEdges) },
    legend: { show: lines.some(line => line.name), top: 0, [legendSide]: 8 },
    tooltip: {
      trigger: 'axis',
      confine: true,
      position: besideTouch,
      formatter: touched => textBox(textsAt(chart, [touched].flat()[0]))
    },
    // Otherwise a hidden number would be written over the others when it is touched.
    axisPointer: { triggerEmphasis: false },
    xAxis: categories
      ? {
          type: 'category',
          data: categories,
          inverse: isNewestFirst,
          axisLabel: { hideOverlap: true, formatter }
        }
      : {
          type: 'time',
          boundaryGap: [edge, edge],
          // A single time gives the axis no length.
          ...(first === last && { min: first - HOUR, max: first + HOUR }),
          splitNumber: 1,
          inverse: isNewestFirst,
          axisTick: marks,
          axisLabel: { hideOverlap: true, formatter: timeText, ...marks }
        },
    yAxis: [...scales, wordScale],
    series: [
      ...lines.map((_, position) => seriesOf(chart, position, width / (last - first || 1), isDetailed)),
      ...lines.flatMap(line => wordsOf(line, chart)),
      ...newestOf(chart)
    ].map(series => ({ ...series, labelLayout }))
  }
}

/** Texts for a touched place: its category or hour, then all values there, because a finger can't pick one. */
function textsAt(
  { categories, lines }: LineChart,
  { dataIndex, value }: { dataIndex: number; value: unknown }
) {
  const heading = categories?.[dataIndex] ?? timeText(Number([value].flat()[0]))
  const isThere = ({ time }: Point, position: number) =>
    time === undefined ? position === dataIndex : timeText(time) === heading
  return [
    heading,
    ...lines.flatMap(({ name, unit = '', points }) =>
      points.filter(isThere).flatMap(point => {
        if (point.value === undefined && !point.text) return []
        const label = point.name ?? name
        const written = point.text ?? point.value
        const shownUnit = point.value === undefined ? '' : (point.unit ?? unit)
        return (label ? `${label}：` : '') + valueWithUnit(written, shownUnit)
      })
    )
  ]
}

const wordScale = { type: 'value', show: false, min: 0, max: 1 } as const

/** Short texts, each at its place and at a height from 0 to 1. */
const wordsOn = (
  { scales }: LineChart,
  color: string,
  backgroundColor: string,
  data: { name: string; value: number[] }[]
): LineSeriesOption => ({
  type: 'line',
  yAxisIndex: scales.length,
  // Drawn under the numbers.
  z: 1,
  silent: true,
  symbolSize: 1,
  itemStyle: { color: 'transparent' },
  showAllSymbol: true,
  lineStyle: { width: 0 },
  label: {
    show: true,
    position: 'inside',
    offset: [0, 0],
    formatter: '{b}',
    padding: [2, 4],
    borderRadius: 3,
    backgroundColor,
    color
  },
  data
})

/**
 * The words that a line has instead of numbers. "HI" stands at the upper edge of the chart, "LO" and the reason for a
 * missing number at the lower edge.
 */
function wordsOf({ name, color, points }: Line, chart: LineChart): LineSeriesOption[] {
  const words = points.flatMap(({ value, text, time }, position) =>
    value === undefined && text
      ? { name: text, value: [time ?? position, /^h|高/i.test(text) ? 0.94 : 0.06] }
      : []
  )
  const textColor = chart.lines.length > 1 ? textColorOf(color) : '#c2343a'
  return words.length ? [{ ...wordsOn(chart, textColor, '#fdeceb', words), name, color }] : []
}

const newestOf = (chart: LineChart): LineSeriesOption[] =>
  chart.newest === undefined
    ? []
    : [wordsOn(chart, '#066fb5', '#e7f3fc', [{ name: '最新', value: [chart.newest, 0.06] }])]

/** Limits and band are drawn with the first line. */
function seriesOf(
  chart: LineChart,
  index: number,
  pxPerPlace: number,
  isDetailed: (place: number) => boolean
): LineSeriesOption {
  const { limits, band }: Partial<LineChart> = index ? {} : chart
  const line = chart.lines[index]
  const { name, color = '#0688de', symbol = 'circle', scale = 0, isSmooth, bare, points } = line
  const sideAt = sideOf(chart, index, pxPerPlace)
  return {
    type: 'line',
    name,
    color,
    yAxisIndex: scale,
    symbol: symbols[symbol],
    symbolSize: 7,
    smooth: isSmooth,
    showAllSymbol: true,
    showSymbol: bare !== 'line',
    lineStyle: { width: bare ? 2.5 : 1.5 },
    label: {
      show: !bare,
      // A redrawn label starts from its point again.
      offset: [0, 0],
      textMargin: [0, 1],
      color: chart.lines.length > 1 ? textColorOf(color) : '#333',
      textBorderColor: '#fff',
      textBorderWidth: 2
    },
    data: points.map((point, position) => {
      const value = point.time === undefined ? (point.value ?? '-') : [point.time, point.value ?? '-']
      if (!isDetailed(xOf(point, position))) return { value, symbol: 'none' }
      const { side, isCrowded } = sideAt(position)
      return {
        value,
        label: {
          ...(side ? { position: side } : { show: false }),
          ...(point.text && { formatter: () => point.text! })
        },
        // Without room for two numbers, the library keeps that of the larger symbol.
        symbolSize: isCrowded ? 7.5 : 7,
        ...(point.symbol && { symbol: symbols[point.symbol] }),
        ...(point.color && { symbolSize: 12, itemStyle: { color: point.color } })
      }
    }),
    markLine: limits && {
      // Drawn under the numbers.
      z: 1,
      silent: true,
      symbol: 'none',
      label: { show: false },
      data: limits.map(({ value, color }) => ({
        yAxis: value,
        lineStyle: { color, width: 1.5, type: 'dashed' }
      }))
    },
    markArea: band && {
      z: 0,
      silent: true,
      itemStyle: { color: '#f2f2f2' },
      data: [[{ yAxis: band[0] }, { yAxis: band[1] }]]
    }
  }
}
