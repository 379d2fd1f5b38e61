import type { LineSeriesOption } from 'echarts/charts'
import { valueWithUnit } from '@/script/values'
import type { Line, LineChart, ChartOptions, Point } from './chart'
import { textColorOf, keepLabelsApart, createLabelSideFinder } from './labels'
import { stretchEnds, HOUR, xOf, SIDE_ROOM, timeMarks, phoneChartWidth, type Stretch } from './places'
import { verticalEdges, valueAxes } from './scales'
import { positionBesideTouch, createTextBox } from './textBox'

/** "MM-dd HH时" in UTC. */
export const timeText = (time: number) => `${new Date(time).toISOString().slice(5, 13).replace('T', ' ')}时`
const symbolNames = { circle: 'circle', square: 'rect', diamond: 'diamond', triangle: 'triangle' }

/** Edges that leave room for the labels of the scales. */
const fittedEdges = {
  bottom: 8,
  left: 8,
  right: 16,
  outerBoundsMode: 'same',
  outerBoundsContain: 'axisLabel'
} as const
/** Edges of a long chart, whose scales stand beside it: room for the labels at its ends. Fitted edges are slow. */
const fixedEdges = { left: SIDE_ROOM, right: SIDE_ROOM, outerBoundsMode: 'none' } as const

/** Symbols and values are drawn only within `detailedStretch`. */
export function lineOptions(
  chart: LineChart,
  legendSide: 'left' | 'right' = 'left',
  detailedStretch?: Stretch,
  height = 300
): ChartOptions {
  const [detailedFrom, detailedTo] = detailedStretch
    ? stretchEnds(chart, detailedStretch)
    : [-Infinity, Infinity]
  const isDetailed = (x: number) => x >= detailedFrom && x <= detailedTo
  const timeMarkOptions = chart.categories
    ? {}
    : { customValues: timeMarks(chart, detailedStretch ?? [0, 1]) }
  const [firstX, lastX] = stretchEnds(chart, [0, 1])
  const { categories, lineBreakCharacter, isAxisReversed, lines, pointWidth } = chart
  const formatter = lineBreakCharacter ? (text: string) => text.replace(lineBreakCharacter, '\n') : undefined
  const edges = verticalEdges(chart)
  const labelLayout = keepLabelsApart(lines.length, edges.top - 12, height - edges.bottom)
  const width = phoneChartWidth(chart)
  const sideRoom = `${(100 * SIDE_ROOM) / width}%`
  const axes = valueAxes(chart).map(axis =>
    pointWidth ? { ...axis, name: '', axisLabel: { show: false } } : axis
  )
  return {
    useUTC: true,
    animation: false,
    grid: { ...edges, ...(pointWidth ? fixedEdges : fittedEdges) },
    legend: { show: lines.some(line => line.name), top: 0, [legendSide]: 8 },
    tooltip: {
      trigger: 'axis',
      confine: true,
      position: positionBesideTouch,
      formatter: touchedItems => createTextBox(tooltipTextsOf(chart, [touchedItems].flat()[0]))
    },
    // Otherwise a hidden number would be written over the others when it is touched.
    axisPointer: { triggerEmphasis: false },
    xAxis: categories
      ? {
          type: 'category',
          data: categories,
          inverse: isAxisReversed,
          axisLabel: { hideOverlap: true, formatter }
        }
      : {
          type: 'time',
          boundaryGap: [sideRoom, sideRoom],
          // A single time gives the axis no length.
          ...(firstX === lastX && { min: firstX - HOUR, max: firstX + HOUR }),
          splitNumber: 1,
          inverse: isAxisReversed,
          axisTick: timeMarkOptions,
          axisLabel: { hideOverlap: true, formatter: timeText, ...timeMarkOptions }
        },
    yAxis: [...axes, wordAxis],
    series: [
      ...lines.map((_, position) => lineSeriesOf(chart, position, width / (lastX - firstX || 1), isDetailed)),
      ...lines.flatMap(line => wordSeriesOf(line, chart)),
      ...newestMarkSeriesOf(chart)
    ].map(series => ({ ...series, labelLayout }))
  }
}

/** Texts for a touched place: its category or hour, then all values there, because a finger can't pick one. */
function tooltipTextsOf(
  { categories, lines }: LineChart,
  { dataIndex, value }: { dataIndex: number; value: unknown }
) {
  const heading = categories?.[dataIndex] ?? timeText(Number([value].flat()[0]))
  const isTouched = ({ time }: Point, position: number) =>
    time === undefined ? position === dataIndex : timeText(time) === heading
  return [
    heading,
    ...lines.flatMap(({ name, unit = '', points }) =>
      points.filter(isTouched).flatMap(point => {
        if (point.value === undefined && !point.text) return []
        const label = point.name ?? name
        const valueText = point.text ?? point.value
        const shownUnit = point.value === undefined ? '' : (point.unit ?? unit)
        return (label ? `${label}：` : '') + valueWithUnit(valueText, shownUnit)
      })
    )
  ]
}

const wordAxis = { type: 'value', show: false, min: 0, max: 1 } as const

/** Short texts, each at its place and at a height from 0 to 1. */
const createWordSeries = (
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
function wordSeriesOf({ name, color, points }: Line, chart: LineChart): LineSeriesOption[] {
  const words = points.flatMap(({ value, text, time }, position) =>
    value === undefined && text
      ? { name: text, value: [time ?? position, /^h|高/i.test(text) ? 0.94 : 0.06] }
      : []
  )
  const textColor = chart.lines.length > 1 ? textColorOf(color) : '#c2343a'
  return words.length ? [{ ...createWordSeries(chart, textColor, '#fdeceb', words), name, color }] : []
}

const newestMarkSeriesOf = (chart: LineChart): LineSeriesOption[] =>
  chart.newestX === undefined
    ? []
    : [createWordSeries(chart, '#066fb5', '#e7f3fc', [{ name: '最新', value: [chart.newestX, 0.06] }])]

/** The limits and the shaded range are drawn with the first line. */
function lineSeriesOf(
  chart: LineChart,
  lineIndex: number,
  pxPerUnit: number,
  isDetailed: (place: number) => boolean
): LineSeriesOption {
  const { limits, shadedRange }: Partial<LineChart> = lineIndex ? {} : chart
  const line = chart.lines[lineIndex]
  const { name, color = '#0688de', symbol = 'circle', scaleIndex = 0, isSmooth, drawnParts, points } = line
  const sideAt = createLabelSideFinder(chart, lineIndex, pxPerUnit)
  return {
    type: 'line',
    name,
    color,
    yAxisIndex: scaleIndex,
    symbol: symbolNames[symbol],
    symbolSize: 7,
    smooth: isSmooth,
    showAllSymbol: true,
    showSymbol: drawnParts !== 'line',
    lineStyle: { width: drawnParts ? 2.5 : 1.5 },
    label: {
      show: !drawnParts,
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
        ...(point.symbol && { symbol: symbolNames[point.symbol] }),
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
    markArea: shadedRange && {
      z: 0,
      silent: true,
      itemStyle: { color: '#f2f2f2' },
      data: [[{ yAxis: shadedRange[0] }, { yAxis: shadedRange[1] }]]
    }
  }
}
