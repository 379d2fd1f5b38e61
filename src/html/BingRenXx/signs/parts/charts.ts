import type { LineChart, Point } from '@/kit/charts/chart'
import { timeText } from '@/kit/charts/lineChart'
import {
  scaleBounds,
  breathingChart,
  chartsOf,
  glucoseChart,
  timedReadingsOf,
  temperatureMethods,
  newestTimeOf,
  splitPressures,
  temperatureChart,
  timedPointsOf
} from '@/kit/record/vitalSigns'
import { asText, equals } from '@/script/serviceValue'
import type { VitalSignPoint, VitalSignSet } from '@/script/rows/signs'

type Readings = VitalSignPoint[]

const blueColour = '#6495ed'

const spanText = (labels: string[], separator = ' ~ ') =>
  labels.length ? labels[0] + separator + labels.at(-1) : ''
/** Begins with the time of the newest reading, as the chart does. */
const timeSpanText = (readings: Readings) =>
  spanText(
    timedPointsOf(readings)
      .map(({ time }) => timeText(time!).slice(0, -1))
      .toReversed()
  )

const rectalColour = '#00ff00'
export const temperatureLegend = temperatureMethods.map(method =>
  method.symbol === 'diamond' ? { ...method, color: rectalColour } : method
)

function temperatureAndPulseChart(temperatures: Readings, pulses: Readings): LineChart {
  const chart = temperatureChart(temperatures, pulses, true)
  const [temperature, pulse] = chart.lines
  const withLegendColour = (point: Point) =>
    (point.symbol ?? temperature.symbol) === 'diamond' ? { ...point, color: rectalColour } : point
  const sortedPulses = timedReadingsOf(pulses)
  /** Names the readings that are marked as atrial fibrillation. */
  const withFibrillationMark = (point: Point, index: number) =>
    equals(sortedPulses[index].XinLvBZ, 0, '')
      ? point
      : { ...point, name: '房颤', symbol: 'triangle' as const }
  return {
    ...chart,
    subtitle: timeSpanText(temperatures.length ? temperatures : pulses),
    lines: [
      { ...temperature, points: temperature.points.map(withLegendColour) },
      { ...pulse, color: blueColour, points: pulse.points.map(withFibrillationMark) }
    ]
  }
}

/** Shows the labels as the service sends them. */
function labelledChart(
  toChart: (readings: Readings) => LineChart,
  readings: Readings,
  separator?: string
): LineChart {
  const categories = readings.map(({ XShuZhi }) => asText(XShuZhi))
  return { ...toChart(readings), categories, subtitle: spanText(categories, separator) }
}

function pressureChart(readings: Readings): LineChart {
  const [systolic, diastolic] = splitPressures(readings)
  return {
    title: '血压趋势图',
    subtitle: timeSpanText(readings),
    isAxisReversed: true,
    newestX: newestTimeOf(readings),
    scales: [{ title: '血压（ 单位 mmHg）', ...scaleBounds(0, 200, 10, [...systolic, ...diastolic]) }],
    lines: [
      { name: '收缩压', color: 'green', symbol: 'diamond', points: timedPointsOf(systolic) },
      { name: '舒张压', color: blueColour, symbol: 'square', points: timedPointsOf(diastolic) }
    ],
    pointWidth: 30
  }
}

export const signChartsOf = (signs: VitalSignSet = {}) =>
  chartsOf(signs, {
    TiWenList: (temperatures, readingsOf) => temperatureAndPulseChart(temperatures, readingsOf('MaiBoList')),
    HuXiList: readings => labelledChart(breathingChart, readings),
    XueTangList: readings => labelledChart(glucoseChart, readings, '~'),
    XueYaList: pressureChart
  })
