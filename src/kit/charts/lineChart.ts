import type { LineSeriesOption } from 'echarts/charts'
import type { GridComponentOption, LegendComponentOption, TooltipComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'
import { measured } from '@/script/values'
import { inkOf, isLower, keepApart, placeOf } from './labels'
import { textBox } from './textBox'

/** A line chart as a page describes it. `LineChart.vue` draws it. */
export interface LineChart {
  title?: string
  subtitle?: string
  /** What stands below the points, in their order. Absent: every point has a `time`. */
  categories?: string[]
  /** A category stands on two lines, parted where it first has this sign. */
  breaksAt?: string
  /** Time runs from right to left. */
  isNewestFirst?: boolean
  /** Says which reading is the newest. */
  marksNewest?: boolean
  /** One at the left and maybe one at the right. */
  scales: Scale[]
  lines: Line[]
  /** Dashed lines across the chart. */
  limits?: { value: number; color: string }[]
  /** What lies between these two values is shaded. */
  band?: [from: number, to: number]
  /** Least width for each point in px: a long chart scrolls sideways. */
  step?: number
}

export interface Scale {
  title: string
  min?: number
  max?: number
  /** Between its marks. */
  interval?: number
  /** Its marks are whole numbers. */
  isWhole?: boolean
}

export interface Line {
  /** Lines with names are listed above the chart. */
  name?: string
  color?: string
  symbol?: Symbol
  /** Follows a touched value. */
  unit?: string
  /** How many a touched value has. */
  decimals?: number
  /** Values show at a touch only; 'line' leaves the points out too. */
  bare?: 'points' | 'line'
  /** Position of its scale. */
  scale?: 0 | 1
  isSmooth?: boolean
  points: Point[]
}

export interface Point {
  /** undefined leaves a gap. */
  value: number | undefined
  /** What was written instead of a plain number. Without a value it stands at the edge of the chart. */
  text?: string
  /** In place of the line's unit. */
  unit?: string
  /** Milliseconds, shown as the clock time in UTC. */
  time?: number
  color?: string
  symbol?: Symbol
  /** In place of the line's name. */
  name?: string
}

type Symbol = 'circle' | 'square' | 'diamond' | 'triangle'
type Options = ComposeOption<
  LineSeriesOption | GridComponentOption | LegendComponentOption | TooltipComponentOption
>

/** "MM-dd HH时" in UTC. */
export const timeText = (time: number) => `${new Date(time).toISOString().slice(5, 13).replace('T', ' ')}时`
const symbols = { circle: 'circle', square: 'rect', diamond: 'diamond', triangle: 'triangle' }

/** Of a number, in px. */
const NUMBER_WIDTH = 28

/**
 * Room for hours of close readings, within reason: the numbers of three stand above one another. A fever that is taken
 * again, and again, doesn't stretch the days around it.
 */
function crowdedWidth(points: Point[]) {
  const times = [...new Set(points.flatMap(({ time }) => time ?? []))].toSorted((a, b) => a - b)
  const gaps = times.slice(4).map((time, position) => time - times[position]!)
  return Math.min(6000, (2 * NUMBER_WIDTH * (times.at(-1)! - times[0]!)) / Math.min(...gaps)) || 0
}

/** In px; 0 for a chart that always fits the page. */
export const leastWidth = ({ step = 0, lines }: LineChart) =>
  step && Math.max(0, ...lines.map(({ points }) => Math.max(step * points.length, crowdedWidth(points))))

/** A part of a chart's length, from 0 at its first point to 1 at its last. */
export type Stretch = [from: number, to: number]

/** The times, or else the positions, at which a stretch begins and ends. */
function endsOf({ categories, lines }: LineChart, [from, to]: Stretch) {
  const times = lines.flatMap(({ points }) => points.flatMap(({ time }) => time ?? []))
  const [first, last] = categories ? [0, categories.length - 1] : [Math.min(...times), Math.max(...times)]
  return [first + from * (last - first), first + to * (last - first)] as const
}

const HOUR = 3_600_000

/** Round times within a stretch, at least some 80 px apart; or else the first reading's own. */
function timeMarks(chart: LineChart, stretch: Stretch) {
  const [first, last] = endsOf(chart, [0, 1])
  const least = ((last - first) * 80) / Math.max(280, leastWidth(chart)) / HOUR
  const step = HOUR * ([1, 2, 4, 6, 12].find(hours => hours >= least) ?? 24 * Math.ceil(least / 24))
  const [from, to] = endsOf(chart, stretch).map(time => time / step)
  const start = Math.ceil(from!)
  const marks = Array.from({ length: Math.floor(to!) - start + 1 }, (_, n) => (start + n) * step)
  return marks.length ? marks : [first]
}

/** The labels of the scales fit into these too. */
const fittedEdges = {
  bottom: 8,
  left: 8,
  right: 16,
  outerBoundsMode: 'same',
  outerBoundsContain: 'axisLabel'
} as const
/** For times, whose labels are known. Fitting is slow, and on a reversed axis it gives up most of the chart. */
const fixedEdges = { bottom: 30, left: 46, right: 46, outerBoundsMode: 'none' } as const

/** What the charting library is told. Beyond the `detailed` stretch there are only the bare lines. */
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
  const { categories, breaksAt, isNewestFirst, scales, lines } = chart
  const formatter = breaksAt ? (text: string) => text.replace(breaksAt, '\n') : undefined
  // Some 16 px keep the labels of the first and last time clear of the scales.
  const edge = `${2000 / Math.max(375, leastWidth(chart))}%`
  // Two long titles share the width of a chart of times, whose edges are known.
  const outwards = categories ? 0 : 8 - fixedEdges.left
  const hasLegend = lines.some(line => line.name)
  const top = hasLegend ? 60 : 36
  const labelLayout = keepApart(top - 12, height - (breaksAt ? 42 : 30))
  return {
    useUTC: true,
    animation: false,
    grid: { top, ...(categories ? fittedEdges : fixedEdges) },
    legend: { show: hasLegend, top: 0, [legendSide]: 8 },
    tooltip: {
      trigger: 'axis',
      confine: true,
      formatter: touched => textBox(textsAt(chart, [touched].flat()))
    },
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
          // A single time has no stretch of its own.
          ...(first === last && { min: first - HOUR, max: first + HOUR }),
          splitNumber: 1,
          inverse: isNewestFirst,
          axisTick: marks,
          axisLabel: { hideOverlap: true, formatter: timeText, ...marks }
        },
    yAxis: [...scales, wordScale].map(({ title, min, max, interval, isWhole }, position) => ({
      type: 'value',
      show: position < scales.length,
      name: title,
      // The title begins where the scale stands and has the chart's width for itself.
      nameTextStyle: {
        align: position ? 'right' : 'left',
        padding: position ? [0, outwards, 0, 0] : [0, 0, 0, outwards]
      },
      min,
      max,
      // An end that was set is rarely a round number.
      axisLabel: { showMaxLabel: max === undefined, showMinLabel: Number.isInteger(min ?? 0) },
      minInterval: isWhole ? 1 : 0,
      scale: true,
      interval,
      // Room for the label of the highest point.
      boundaryGap: [0, '10%'],
      splitLine: { show: !position }
    })),
    series: [
      ...lines.map((_, position) => seriesOf(chart, position, isDetailed)),
      ...lines.flatMap(line => wordsOf(line, chart)),
      ...newestOf(chart)
    ].map(series => ({ ...series, labelLayout }))
  }
}

/** What a touch shows: where it is, then each value there. */
function textsAt({ categories, lines }: LineChart, touched: { seriesIndex?: number; dataIndex: number }[]) {
  const points = touched.flatMap(({ seriesIndex = 0, dataIndex }) => {
    const line = lines[seriesIndex]
    return line ? { line, point: line.points[dataIndex]! } : []
  })
  const heading = categories?.[touched[0]!.dataIndex] ?? timeText(points[0]!.point.time ?? 0)
  return [
    heading,
    ...points
      .filter(({ point }) => point.value !== undefined || point.text)
      .map(({ line: { name, unit = '', decimals }, point }) => {
        const label = point.name ?? name
        const value = point.text ?? (decimals ? point.value!.toFixed(decimals) : point.value)
        const own = point.value === undefined ? '' : (point.unit ?? unit)
        return (label ? `${label}：` : '') + measured(value, own)
      })
  ]
}

const wordScale: Scale = { title: '', min: 0, max: 1 }

/** Short texts, each at its place and at a height from 0 to 1. */
const wordsOn = (
  { scales }: LineChart,
  color: string,
  backgroundColor: string,
  data: { name: string; value: number[] }[]
): LineSeriesOption => ({
  type: 'line',
  yAxisIndex: scales.length,
  // Below the numbers.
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
 * What a line has instead of numbers: "HI" stands at the upper edge of the chart, "LO" and whatever says why there is
 * no number at the lower.
 */
function wordsOf({ name, color, points }: Line, chart: LineChart): LineSeriesOption[] {
  const words = points.flatMap(({ value, text, time }, position) =>
    value === undefined && text
      ? { name: text, value: [time ?? position, /^h|高/i.test(text) ? 0.94 : 0.06] }
      : []
  )
  const ink = chart.lines.length > 1 ? inkOf(color) : '#c2343a'
  return words.length ? [{ ...wordsOn(chart, ink, '#fdeceb', words), name, color }] : []
}

function newestOf(chart: LineChart): LineSeriesOption[] {
  const places = chart.lines.flatMap(({ points }) =>
    points.flatMap((point, position) =>
      point.value === undefined && !point.text ? [] : placeOf(point, position)
    )
  )
  const word = { name: '最新', value: [Math.max(...places), 0.06] }
  return chart.marksNewest && places.length ? [wordsOn(chart, '#066fb5', '#e7f3fc', [word])] : []
}

/** Limits and band are drawn with the first line. */
function seriesOf(chart: LineChart, index: number, isDetailed: (place: number) => boolean): LineSeriesOption {
  const { limits, band }: Partial<LineChart> = index ? {} : chart
  const line = chart.lines[index]!
  const { name, color = '#0688de', symbol = 'circle', scale = 0, isSmooth, bare, points } = line
  const isBelow = isLower(chart, index)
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
      // Drawn anew, it starts from its point again.
      offset: [0, 0],
      color: chart.lines.length > 1 ? inkOf(color) : '#333',
      textBorderColor: '#fff',
      textBorderWidth: 2
    },
    data: points.map((point, position) => {
      const value = point.time === undefined ? (point.value ?? '-') : [point.time, point.value ?? '-']
      if (!isDetailed(placeOf(point, position))) return { value, symbol: 'none' }
      return {
        value,
        label: {
          ...(isBelow(position) && { position: 'bottom' }),
          ...(point.text && { formatter: () => point.text! })
        },
        ...(point.symbol && { symbol: symbols[point.symbol] }),
        ...(point.color && { symbolSize: 12, itemStyle: { color: point.color } })
      }
    }),
    markLine: limits && {
      // Below the numbers.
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
