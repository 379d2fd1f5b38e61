import { timeText, type LineChart } from '@/kit/charts/lineChart'
import { atLeast, breathingChart, glucoseChart, temperatureChart, timedPoints } from '@/kit/record/vitalSigns'
import { asNumber, asText, is } from '@/script/loose'
import type { VitalSignPoint, VitalSignSet } from '@/script/rows/signs'

type Readings = VitalSignPoint[]

const blue = '#6495ed'

const span = (labels: string[], joint = ' ~ ') => (labels.length ? labels[0] + joint + labels.at(-1) : '')
const timeSpan = (readings: Readings) =>
  span(timedPoints(readings).map(({ time }) => timeText(time!).slice(0, -1)))

/** A reading without a mark is a pulse: nobody has said that it fibrillates. */
const pulsePoints = (readings: Readings) =>
  readings.flatMap(reading =>
    timedPoints([reading]).map(point =>
      is(reading.XinLvBZ, 0, '') ? point : { ...point, name: '房颤', symbol: 'triangle' as const }
    )
  )

function temperatureAndPulse(temperatures: Readings, pulses: Readings): LineChart {
  const chart = temperatureChart(temperatures, pulses, true)
  const [temperature, pulse] = chart.lines
  return {
    ...chart,
    subtitle: timeSpan(temperatures),
    lines: [temperature, { ...pulse, color: blue, points: pulsePoints(pulses) }]
  }
}

/** The labels stand as they come. */
function labelled(chartOf: (readings: Readings) => LineChart, readings: Readings, joint?: string): LineChart {
  const categories = readings.map(({ XShuZhi }) => asText(XShuZhi))
  return { ...chartOf(readings), categories, subtitle: span(categories, joint) }
}

/** The larger of two numbers is the systolic pressure, whichever is written first. */
function pressures({ ShuZhi }: VitalSignPoint) {
  const [first, second] = asText(ShuZhi).split('/').map(asNumber)
  return first !== undefined && second !== undefined && second > first ? [second, first] : [first, second]
}

function pressureChart(readings: Readings): LineChart {
  const [systolic, diastolic] = [0, 1].map(part =>
    readings.map(reading => ({ ...reading, ShuZhi: pressures(reading)[part] }))
  )
  return {
    title: '血压趋势图',
    subtitle: timeSpan(readings),
    isNewestFirst: true,
    scales: [{ title: '血压（ 单位 mmHg）', ...atLeast(0, 200, 10, [...systolic, ...diastolic]) }],
    lines: [
      { name: '收缩压', color: 'green', symbol: 'diamond', points: timedPoints(systolic) },
      { name: '舒张压', color: blue, symbol: 'square', points: timedPoints(diastolic) }
    ],
    step: 30
  }
}

/** The charts of a period; none without a temperature. */
export function signCharts(set: VitalSignSet = {}): Record<string, LineChart> | undefined {
  const list = (name: keyof VitalSignSet) => (set[name] ?? []).filter(Boolean)
  if (!list('TiWenList').length) return undefined
  return {
    TiWenList: temperatureAndPulse(list('TiWenList'), list('MaiBoList')),
    HuXiList: labelled(breathingChart, list('HuXiList')),
    ...(list('XueTangList').length && { XueTangList: labelled(glucoseChart, list('XueTangList'), '~') }),
    ...(list('XueYaList').length && { XueYaList: pressureChart(list('XueYaList')) })
  }
}
