import type { LineChart, Point } from '@/kit/charts/chart'
import { timeText } from '@/kit/charts/lineChart'
import {
  scaleBounds,
  breathingChart,
  chartsOf,
  glucoseChart,
  sortedByTime,
  methods,
  newestTime,
  pressuresOf,
  temperatureChart,
  timedPoints
} from '@/kit/record/vitalSigns'
import { asText, is } from '@/script/loose'
import type { VitalSignPoint, VitalSignSet } from '@/script/rows/signs'

type Readings = VitalSignPoint[]

const blue = '#6495ed'

const span = (labels: string[], joint = ' ~ ') => (labels.length ? labels[0] + joint + labels.at(-1) : '')
/** Begins with the time of the newest reading, as the chart does. */
const timeSpan = (readings: Readings) =>
  span(
    timedPoints(readings)
      .map(({ time }) => timeText(time!).slice(0, -1))
      .toReversed()
  )

const rectal = '#00ff00'
export const olderMethods = methods.map(one => (one.symbol === 'diamond' ? { ...one, color: rectal } : one))

function temperatureAndPulse(temperatures: Readings, pulses: Readings): LineChart {
  const chart = temperatureChart(temperatures, pulses, true)
  const [temperature, pulse] = chart.lines
  const inKeyColour = (point: Point) =>
    (point.symbol ?? temperature.symbol) === 'diamond' ? { ...point, color: rectal } : point
  const timed = sortedByTime(pulses)
  /** Names the readings that are marked as atrial fibrillation. */
  const named = (point: Point, position: number) =>
    is(timed[position].XinLvBZ, 0, '') ? point : { ...point, name: '房颤', symbol: 'triangle' as const }
  return {
    ...chart,
    subtitle: timeSpan(temperatures.length ? temperatures : pulses),
    lines: [
      { ...temperature, points: temperature.points.map(inKeyColour) },
      { ...pulse, color: blue, points: pulse.points.map(named) }
    ]
  }
}

/** Shows the labels as the service sends them. */
function labelled(chartOf: (readings: Readings) => LineChart, readings: Readings, joint?: string): LineChart {
  const categories = readings.map(({ XShuZhi }) => asText(XShuZhi))
  return { ...chartOf(readings), categories, subtitle: span(categories, joint) }
}

function pressureChart(readings: Readings): LineChart {
  const [systolic, diastolic] = pressuresOf(readings)
  return {
    title: '血压趋势图',
    subtitle: timeSpan(readings),
    isNewestFirst: true,
    newest: newestTime(readings),
    scales: [{ title: '血压（ 单位 mmHg）', ...scaleBounds(0, 200, 10, [...systolic, ...diastolic]) }],
    lines: [
      { name: '收缩压', color: 'green', symbol: 'diamond', points: timedPoints(systolic) },
      { name: '舒张压', color: blue, symbol: 'square', points: timedPoints(diastolic) }
    ],
    step: 30
  }
}

export const signCharts = (set: VitalSignSet = {}) =>
  chartsOf(set, {
    TiWenList: (temperatures, list) => temperatureAndPulse(temperatures, list('MaiBoList')),
    HuXiList: readings => labelled(breathingChart, readings),
    XueTangList: readings => labelled(glucoseChart, readings, '~'),
    XueYaList: pressureChart
  })
