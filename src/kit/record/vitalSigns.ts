import { asNumber, asText, type Loose } from '@/script/loose'
import type { VitalSignPoint, VitalSignSet } from '@/script/rows/signs'
import type { Line, LineChart, Point } from '../charts/chart'
import { timeText } from '../charts/lineChart'
import { WEEK_WIDTH } from '../charts/places'
import { leadingNumber, writtenValue } from '../lab/numbers'

const periods = [
  { title: '一周', ShuJuFW: '1' },
  { title: '二周', ShuJuFW: '2' },
  { title: '三周', ShuJuFW: '3' },
  { title: '全部', ShuJuFW: '0' }
]

/** The periods offered for a record of so many weeks. */
export const periodsOf = (weeks: Loose) => periods.slice(0, Math.max(0, parseInt(asText(weeks)) || 0))

/** How a temperature was taken, in the order of the legend. */
export const methods = [
  { code: 4, name: '耳温', color: 'black', symbol: 'triangle', sign: '▲' },
  { code: 3, name: '肛温', color: 'blue', symbol: 'diamond', sign: '◆' },
  { code: 1, name: '口温', color: 'red', symbol: 'circle', sign: '●' },
  { code: 2, name: '腋温', color: 'green', symbol: 'square', sign: '■' }
] as const
const methodOf = ({ CaiJiFS }: VitalSignPoint) => methods.find(({ code }) => code === asNumber(CaiJiFS))

const green = '#00ff00'
const blue = '#6495ed'

type Readings = VitalSignPoint[]

const hasTime = ({ XShuZhi }: VitalSignPoint) => asNumber(XShuZhi) !== undefined
const timeOf = ({ XShuZhi }: VitalSignPoint) => Number(XShuZhi) * 1000
const pointOf = (reading: VitalSignPoint): Point => ({
  time: timeOf(reading),
  ...writtenValue(reading.ShuZhi)
})

/** Readings with a time in seconds, sorted by time: one entered late would lead the line backwards. */
export const sortedByTime = (readings: Readings) =>
  readings.filter(hasTime).toSorted((one, other) => timeOf(one) - timeOf(other))

/** The points of a line over time; a reading without a value leaves a gap. */
export const timedPoints = (readings: Readings) => sortedByTime(readings).map(pointOf)

const span = (readings: Readings, labelOf: (reading: VitalSignPoint) => string) =>
  readings.length ? `${labelOf(readings[0])} ~ ${labelOf(readings.at(-1)!)}` : ''
const timeSpan = (readings: Readings) => span(sortedByTime(readings), reading => timeText(timeOf(reading)))
const textSpan = (readings: Readings) => span(readings, ({ XShuZhi }) => `${asText(XShuZhi)}时`)
const hourLabel = ({ XShuZhi }: VitalSignPoint) => `${asText(XShuZhi).replace('.', '-')}时`

/** A line in the colour and symbol of the method used last. Readings taken by another method show their own. */
function temperatureLine(readings: Readings): Line {
  const last = readings.map(methodOf).findLast(Boolean)
  const points = sortedByTime(readings).map(reading => {
    const method = methodOf(reading)
    return {
      ...pointOf(reading),
      ...(method && method !== last && { color: method.color, symbol: method.symbol })
    }
  })
  return { name: '体温', unit: '°C', color: last?.color ?? 'red', symbol: last?.symbol, points }
}

/**
 * The scale of the paper chart, wider only if readings lie beyond. So two lines stay apart, and 0.1 °C looks small.
 */
export function scaleBounds(from: number, to: number, unit: number, readings: Readings) {
  const values = readings.flatMap(({ ShuZhi }) => writtenValue(ShuZhi).value ?? [])
  // The lowest reading needs room for its label, and the five grid lines need round numbers.
  const min = Math.max(0, Math.min(from, Math.floor(Math.min(...values) / unit - 1) * unit))
  const height = Math.max(to - from, Math.max(...values) - min)
  const interval = Math.ceil(height / (5 * unit)) * unit
  return { min, max: min + 5 * interval, interval }
}

/** Time of the newest reading that has a value. */
export function newestTime(...lists: Readings[]) {
  const times = lists.flat().flatMap(one => (hasTime(one) && asText(one.ShuZhi).trim() ? timeOf(one) : []))
  return times.length ? Math.max(...times) : undefined
}

export const temperatureChart = (
  temperatures: Readings,
  pulses: Readings,
  isNewestFirst: boolean
): LineChart => ({
  title: '体温、脉搏趋势图',
  subtitle: timeSpan(temperatures.length ? temperatures : pulses),
  isNewestFirst,
  newest: newestTime(temperatures, pulses),
  scales: [
    { title: '体温测量单位： °C', ...scaleBounds(32, 42, 1, temperatures) },
    { title: '脉搏/心率测量单位： 次/分', ...scaleBounds(40, 240, 20, pulses) }
  ],
  lines: [
    temperatureLine(temperatures),
    { name: '脉搏', unit: '次/分', color: green, scale: 1, points: timedPoints(pulses) }
  ],
  step: 30
})

/** "9.9 22" comes before "9.10 6". */
const byNumbers = new Intl.Collator('en', { numeric: true })

/** Also over New Year: "12-31" comes before "01-02". */
function isEarlier(reading: VitalSignPoint, than: VitalSignPoint) {
  const [day, other] = [asText(reading.XShuZhi), asText(than.XShuZhi)]
  const months = Math.abs(parseInt(day) - parseInt(other))
  const isOverNewYear = months > 6 && months < 12
  const order = byNumbers.compare(day, other)
  return isOverNewYear ? order > 0 : order < 0
}

/** Position of the newest reading, whether the list begins with the newest or the oldest. */
const newestOf = (readings: Readings) =>
  readings.reduce<number | undefined>((newest, reading, position) => {
    const isOlder = newest !== undefined && isEarlier(reading, readings[newest])
    return isOlder || !asText(reading.ShuZhi).trim() ? newest : position
  }, undefined)

function byHour(readings: Readings) {
  const days = new Set(readings.map(({ XShuZhi }) => asText(XShuZhi).split(' ')[0])).size
  return {
    categories: readings.map(hourLabel),
    newest: newestOf(readings),
    breaksAt: ' ',
    step: Math.min(50, (WEEK_WIDTH * Math.max(1, days / 7)) / readings.length)
  }
}
const plainLine = (readings: Readings, unit: string): Line => ({
  unit,
  color: blue,
  points: readings.map(({ ShuZhi }) => writtenValue(ShuZhi))
})

export const breathingChart = (readings: Readings): LineChart => ({
  title: '呼吸趋势图',
  subtitle: span(readings, hourLabel),
  ...byHour(readings),
  scales: [{ title: '呼吸测量单位：次/分', isWhole: true }],
  lines: [plainLine(readings, '次/分')]
})

export const glucoseChart = (readings: Readings): LineChart => ({
  title: '血糖趋势图',
  subtitle: textSpan(readings),
  ...byHour(readings),
  scales: [{ title: '血糖单位：mmol/L' }],
  lines: [plainLine(readings, 'mmol/L')]
})

/** The systolic and the diastolic part of "120,80" or "120/80", in whatever order they come. */
function pressureParts({ ShuZhi }: VitalSignPoint) {
  const parts = asText(ShuZhi).split(/[,，/]/)
  const [first = Infinity, second = -Infinity] = parts.map(leadingNumber)
  return second > first ? [parts[1], parts[0]] : parts
}

/** The systolic readings, then the diastolic ones. */
export const pressuresOf = (readings: Readings) =>
  [0, 1].map(part => readings.map(reading => ({ ...reading, ShuZhi: pressureParts(reading)[part] })))

function pressureChart(readings: Readings): LineChart {
  const parts = pressuresOf(readings)
  const [systolic, diastolic] = parts.map(part => part.map(({ ShuZhi }) => writtenValue(ShuZhi)))
  return {
    title: '血压趋势图',
    subtitle: textSpan(readings),
    ...byHour(readings),
    scales: [{ title: '血压（mmHg）', ...scaleBounds(40, 140, 10, parts.flat()) }],
    lines: [
      { name: '收缩压', unit: 'mmHg', color: green, points: systolic },
      { name: '舒张压', unit: 'mmHg', color: 'red', symbol: 'square', points: diastolic }
    ]
  }
}

const fluidChart = (intake: Readings, output: Readings): LineChart => ({
  title: '出入量趋势图',
  subtitle: timeSpan(intake),
  newest: newestTime(intake, output),
  // Both scales are alike, so that the higher line is the larger amount.
  scales: ['总入量（ml）', '总出量（ml）'].map(title => ({
    title,
    ...scaleBounds(0, 3000, 200, [...intake, ...output])
  })),
  lines: [
    { name: '总入量', unit: 'ml', color: green, points: timedPoints(intake) },
    { name: '总出量', unit: 'ml', color: 'red', symbol: 'square', scale: 1, points: timedPoints(output) }
  ],
  step: 30
})

/** Gives every reading a unique `place`, even if labels are repeated. */
function withPlaces(readings: Readings, labelOf: (reading: VitalSignPoint) => string) {
  const labels = readings.map(labelOf)
  return labels.map((label, position) => ({
    ...readings[position],
    label,
    place: `${label} ${labels.slice(0, position).filter(earlier => earlier === label).length}`
  }))
}

/** The chart of a diabetes sheet. Glucose and ketone with the same label share a place. */
function sheetChart(
  glucose: Readings,
  ketone: Readings,
  labelOf: (reading: VitalSignPoint) => string,
  [left, right]: [string, string]
): LineChart {
  const both = [withPlaces(glucose, labelOf), withPlaces(ketone, labelOf)]
  const all = [...both[0]]
  for (const one of both[1]) {
    if (all.some(({ place }) => place === one.place)) continue
    const next = all.findIndex(other => isEarlier(one, other))
    all.splice(next < 0 ? all.length : next, 0, one)
  }
  const [glucosePoints = [], ketonePoints = []] = both.map(readings =>
    all.map(({ place }) => writtenValue(readings.find(one => one.place === place)?.ShuZhi))
  )
  const lines: Line[] = [
    { name: '血糖', unit: 'mmol/L', color: green, points: glucosePoints },
    { name: '酮体', color: 'red', symbol: 'square', scale: 1, points: ketonePoints }
  ]
  return {
    title: '糖尿病观察单',
    categories: all.map(({ label }) => label),
    newest: newestOf(all),
    scales: [
      { title: left, ...scaleBounds(0, 10, 1, glucose) },
      { title: right, ...scaleBounds(0, 5, 1, ketone) }
    ],
    lines,
    step: 30
  }
}

const sheetByTime = (glucose: Readings, ketone: Readings): LineChart => ({
  ...sheetChart(glucose, ketone, ({ XShuZhi, CaiJiFS }) => asText(XShuZhi) + asText(CaiJiFS), [
    '血糖',
    '酮体'
  ]),
  subtitle: '-空腹'
})

const sheetByDate = (glucose: Readings, ketone: Readings): LineChart => ({
  ...sheetChart(glucose, ketone, ({ XShuZhi }) => asText(XShuZhi), ['血糖值', '酮体值']),
  subtitle: '-12时点',
  breaksAt: '-'
})

type Lists = keyof VitalSignSet
type Draw = (readings: Readings, list: (name: Lists) => Readings) => LineChart

/** For a chart's main list, another list whose readings also make the chart appear. */
const secondLists: Partial<Record<Lists, Lists>> = { TiWenList: 'MaiBoList', HuXiList: 'TiWenList' }

/** The charts of a period, by their main lists. Charts without readings are left out. */
export function chartsOf(set: VitalSignSet, draws: Partial<Record<Lists, Draw>>): Record<string, LineChart> {
  const list = (name: Lists) => (set[name] ?? []).filter(Boolean)
  const hasReadings = (name: Lists) => list(name).length > 0 || list(secondLists[name] ?? name).length > 0
  const shown = (Object.entries(draws) as [Lists, Draw][]).filter(([name]) => hasReadings(name))
  return Object.fromEntries(shown.map(([name, draw]) => [name, draw(list(name), list)]))
}

export const vitalCharts = (set: VitalSignSet = {}, isNewestFirst = true) =>
  chartsOf(set, {
    TiWenList: (temperatures, list) => temperatureChart(temperatures, list('MaiBoList'), isNewestFirst),
    HuXiList: breathingChart,
    XueTangList: glucoseChart,
    XueYaList: pressureChart,
    ZongRuLiangList: (intake, list) => fluidChart(intake, list('ZongChuLiangList')),
    TangNiaoZXTList: (glucose, list) => sheetByTime(glucose, list('TangNiaoZTTList')),
    TangNiaoLXTList: (glucose, list) => sheetByDate(glucose, list('TangNiaoLTTList'))
  })
