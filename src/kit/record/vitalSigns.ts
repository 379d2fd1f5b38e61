import { asNumber, asText, type ServiceValue } from '@/script/serviceValue'
import type { VitalSignPoint, VitalSignSet } from '@/script/rows/signs'
import type { Line, LineChart, Point } from '../charts/chart'
import { timeText } from '../charts/lineChart'
import { WEEK_WIDTH } from '../charts/places'
import { leadingNumber, readValue } from '../lab/numbers'

const periods = [
  { title: '一周', ShuJuFW: '1' },
  { title: '二周', ShuJuFW: '2' },
  { title: '三周', ShuJuFW: '3' },
  { title: '全部', ShuJuFW: '0' }
]

/** The periods offered for a record of so many weeks. */
export const periodsOf = (weeks: ServiceValue) => periods.slice(0, Math.max(0, parseInt(asText(weeks)) || 0))

/** How a temperature was taken, in the order of the legend. */
export const temperatureMethods = [
  { code: 4, name: '耳温', color: 'black', symbol: 'triangle', sign: '▲' },
  { code: 3, name: '肛温', color: 'blue', symbol: 'diamond', sign: '◆' },
  { code: 1, name: '口温', color: 'red', symbol: 'circle', sign: '●' },
  { code: 2, name: '腋温', color: 'green', symbol: 'square', sign: '■' }
] as const
const temperatureMethodOf = ({ CaiJiFS }: VitalSignPoint) =>
  temperatureMethods.find(({ code }) => code === asNumber(CaiJiFS))

const green = '#00ff00'
const blue = '#6495ed'

type Readings = VitalSignPoint[]

const hasTimestamp = ({ XShuZhi }: VitalSignPoint) => asNumber(XShuZhi) !== undefined
const timeOf = ({ XShuZhi }: VitalSignPoint) => Number(XShuZhi) * 1000
const pointOf = (reading: VitalSignPoint): Point => ({
  time: timeOf(reading),
  ...readValue(reading.ShuZhi)
})

/** Readings with a time in seconds, sorted by time: one entered late would lead the line backwards. */
export const timedReadingsOf = (readings: Readings) =>
  readings.filter(hasTimestamp).toSorted((one, other) => timeOf(one) - timeOf(other))

/** The points of a line over time; a reading without a value leaves a gap. */
export const timedPointsOf = (readings: Readings) => timedReadingsOf(readings).map(pointOf)

const spanText = (readings: Readings, labelOf: (reading: VitalSignPoint) => string) =>
  readings.length ? `${labelOf(readings[0])} ~ ${labelOf(readings.at(-1)!)}` : ''
const timeSpanText = (readings: Readings) =>
  spanText(timedReadingsOf(readings), reading => timeText(timeOf(reading)))
const hourSpanText = (readings: Readings) => spanText(readings, ({ XShuZhi }) => `${asText(XShuZhi)}时`)
const hourLabel = ({ XShuZhi }: VitalSignPoint) => `${asText(XShuZhi).replace('.', '-')}时`

/** A line in the colour and symbol of the method used last. Readings taken by another method show their own. */
function temperatureLine(readings: Readings): Line {
  const lastMethod = readings.map(temperatureMethodOf).findLast(Boolean)
  const points = timedReadingsOf(readings).map(reading => {
    const method = temperatureMethodOf(reading)
    return {
      ...pointOf(reading),
      ...(method && method !== lastMethod && { color: method.color, symbol: method.symbol })
    }
  })
  return { name: '体温', unit: '°C', color: lastMethod?.color ?? 'red', symbol: lastMethod?.symbol, points }
}

/**
 * The scale of the paper chart, wider only if readings lie beyond. So two lines stay apart, and 0.1 °C looks small.
 */
export function scaleBounds(usualMin: number, usualMax: number, roundingStep: number, readings: Readings) {
  const values = readings.flatMap(({ ShuZhi }) => readValue(ShuZhi).value ?? [])
  // The lowest reading needs room for its label, and the five grid lines need round numbers.
  const min = Math.max(
    0,
    Math.min(usualMin, Math.floor(Math.min(...values) / roundingStep - 1) * roundingStep)
  )
  const valueRange = Math.max(usualMax - usualMin, Math.max(...values) - min)
  const interval = Math.ceil(valueRange / (5 * roundingStep)) * roundingStep
  return { min, max: min + 5 * interval, interval }
}

/** Time of the newest reading that has a value. */
export function newestTimeOf(...readingLists: Readings[]) {
  const times = readingLists
    .flat()
    .flatMap(reading => (hasTimestamp(reading) && asText(reading.ShuZhi).trim() ? timeOf(reading) : []))
  return times.length ? Math.max(...times) : undefined
}

export const temperatureChart = (
  temperatures: Readings,
  pulses: Readings,
  isNewestFirst: boolean
): LineChart => ({
  title: '体温、脉搏趋势图',
  subtitle: timeSpanText(temperatures.length ? temperatures : pulses),
  isAxisReversed: isNewestFirst,
  newestX: newestTimeOf(temperatures, pulses),
  scales: [
    { title: '体温测量单位： °C', ...scaleBounds(32, 42, 1, temperatures) },
    { title: '脉搏/心率测量单位： 次/分', ...scaleBounds(40, 240, 20, pulses) }
  ],
  lines: [
    temperatureLine(temperatures),
    { name: '脉搏', unit: '次/分', color: green, scaleIndex: 1, points: timedPointsOf(pulses) }
  ],
  pointWidth: 30
})

/** "9.9 22" comes before "9.10 6". */
const numericCollator = new Intl.Collator('en', { numeric: true })

/** Also over New Year: "12-31" comes before "01-02". */
function isEarlier(reading: VitalSignPoint, otherReading: VitalSignPoint) {
  const [day, otherDay] = [asText(reading.XShuZhi), asText(otherReading.XShuZhi)]
  const monthsApart = Math.abs(parseInt(day) - parseInt(otherDay))
  const isOverNewYear = monthsApart > 6 && monthsApart < 12
  const comparison = numericCollator.compare(day, otherDay)
  return isOverNewYear ? comparison > 0 : comparison < 0
}

/** Position of the newest reading, whether the list begins with the newest or the oldest. */
const newestIndexOf = (readings: Readings) =>
  readings.reduce<number | undefined>((newestIndex, reading, position) => {
    const isOlder = newestIndex !== undefined && isEarlier(reading, readings[newestIndex])
    return isOlder || !asText(reading.ShuZhi).trim() ? newestIndex : position
  }, undefined)

function hourAxisOptions(readings: Readings) {
  const dayCount = new Set(readings.map(({ XShuZhi }) => asText(XShuZhi).split(' ')[0])).size
  return {
    categories: readings.map(hourLabel),
    newestX: newestIndexOf(readings),
    lineBreakCharacter: ' ',
    pointWidth: Math.min(50, (WEEK_WIDTH * Math.max(1, dayCount / 7)) / readings.length)
  }
}
const plainLine = (readings: Readings, unit: string): Line => ({
  unit,
  color: blue,
  points: readings.map(({ ShuZhi }) => readValue(ShuZhi))
})

export const breathingChart = (readings: Readings): LineChart => ({
  title: '呼吸趋势图',
  subtitle: spanText(readings, hourLabel),
  ...hourAxisOptions(readings),
  scales: [{ title: '呼吸测量单位：次/分', hasWholeNumbers: true }],
  lines: [plainLine(readings, '次/分')]
})

export const glucoseChart = (readings: Readings): LineChart => ({
  title: '血糖趋势图',
  subtitle: hourSpanText(readings),
  ...hourAxisOptions(readings),
  scales: [{ title: '血糖单位：mmol/L' }],
  lines: [plainLine(readings, 'mmol/L')]
})

/** The systolic and the diastolic part of "120,80" or "120/80", in whatever order they come. */
function pressureParts({ ShuZhi }: VitalSignPoint) {
  const parts = asText(ShuZhi).split(/[,，/]/)
  const [firstNumber = Infinity, secondNumber = -Infinity] = parts.map(leadingNumber)
  return secondNumber > firstNumber ? [parts[1], parts[0]] : parts
}

/** The systolic readings, then the diastolic ones. */
export const splitPressures = (readings: Readings) =>
  [0, 1].map(partIndex =>
    readings.map(reading => ({ ...reading, ShuZhi: pressureParts(reading)[partIndex] }))
  )

function pressureChart(readings: Readings): LineChart {
  const pressureReadings = splitPressures(readings)
  const [systolicPoints, diastolicPoints] = pressureReadings.map(partReadings =>
    partReadings.map(({ ShuZhi }) => readValue(ShuZhi))
  )
  return {
    title: '血压趋势图',
    subtitle: hourSpanText(readings),
    ...hourAxisOptions(readings),
    scales: [{ title: '血压（mmHg）', ...scaleBounds(40, 140, 10, pressureReadings.flat()) }],
    lines: [
      { name: '收缩压', unit: 'mmHg', color: green, points: systolicPoints },
      { name: '舒张压', unit: 'mmHg', color: 'red', symbol: 'square', points: diastolicPoints }
    ]
  }
}

const fluidChart = (intake: Readings, output: Readings): LineChart => ({
  title: '出入量趋势图',
  subtitle: timeSpanText(intake.length ? intake : output),
  newestX: newestTimeOf(intake, output),
  // Both scales are alike, so that the higher line is the larger amount.
  scales: ['总入量（ml）', '总出量（ml）'].map(title => ({
    title,
    ...scaleBounds(0, 3000, 200, [...intake, ...output])
  })),
  lines: [
    { name: '总入量', unit: 'ml', color: green, points: timedPointsOf(intake) },
    {
      name: '总出量',
      unit: 'ml',
      color: 'red',
      symbol: 'square',
      scaleIndex: 1,
      points: timedPointsOf(output)
    }
  ],
  pointWidth: 30
})

/** Gives every reading a unique `placeId`, even if labels are repeated. */
function withPlaceIds(readings: Readings, labelOf: (reading: VitalSignPoint) => string) {
  const labels = readings.map(labelOf)
  return labels.map((label, position) => ({
    ...readings[position],
    label,
    placeId: `${label} ${labels.slice(0, position).filter(earlierLabel => earlierLabel === label).length}`
  }))
}

/** The chart of a diabetes sheet. Glucose and ketone with the same label share a place. */
function diabetesChart(
  glucose: Readings,
  ketone: Readings,
  labelOf: (reading: VitalSignPoint) => string,
  [leftTitle, rightTitle]: [string, string]
): LineChart {
  const placedReadings = [withPlaceIds(glucose, labelOf), withPlaceIds(ketone, labelOf)]
  const allReadings = [...placedReadings[0]]
  for (const ketoneReading of placedReadings[1]) {
    if (allReadings.some(({ placeId }) => placeId === ketoneReading.placeId)) continue
    const nextIndex = allReadings.findIndex(other => isEarlier(ketoneReading, other))
    allReadings.splice(nextIndex < 0 ? allReadings.length : nextIndex, 0, ketoneReading)
  }
  const [glucosePoints = [], ketonePoints = []] = placedReadings.map(readings =>
    allReadings.map(({ placeId }) => readValue(readings.find(reading => reading.placeId === placeId)?.ShuZhi))
  )
  const lines: Line[] = [
    { name: '血糖', unit: 'mmol/L', color: green, points: glucosePoints },
    { name: '酮体', color: 'red', symbol: 'square', scaleIndex: 1, points: ketonePoints }
  ]
  return {
    title: '糖尿病观察单',
    categories: allReadings.map(({ label }) => label),
    newestX: newestIndexOf(allReadings),
    scales: [
      { title: leftTitle, ...scaleBounds(0, 10, 1, glucose) },
      { title: rightTitle, ...scaleBounds(0, 5, 1, ketone) }
    ],
    lines,
    pointWidth: 30
  }
}

const diabetesChartByTime = (glucose: Readings, ketone: Readings): LineChart => ({
  ...diabetesChart(glucose, ketone, ({ XShuZhi, CaiJiFS }) => asText(XShuZhi) + asText(CaiJiFS), [
    '血糖',
    '酮体'
  ]),
  subtitle: '-空腹'
})

const diabetesChartByDate = (glucose: Readings, ketone: Readings): LineChart => ({
  ...diabetesChart(glucose, ketone, ({ XShuZhi }) => asText(XShuZhi), ['血糖值', '酮体值']),
  subtitle: '-12时点',
  lineBreakCharacter: '-'
})

type SignListName = keyof VitalSignSet
type CreateChart = (readings: Readings, readingsOf: (name: SignListName) => Readings) => LineChart

/** By a chart's main list, a second one. The chart also appears if only that one has readings. */
const secondLists: Partial<Record<SignListName, SignListName>> = {
  TiWenList: 'MaiBoList',
  HuXiList: 'TiWenList',
  ZongRuLiangList: 'ZongChuLiangList',
  TangNiaoZXTList: 'TangNiaoZTTList',
  TangNiaoLXTList: 'TangNiaoLTTList'
}

/** The charts of a period, by their main lists. Charts without readings are left out. */
export function chartsOf(
  signs: VitalSignSet,
  chartCreators: Partial<Record<SignListName, CreateChart>>
): Record<string, LineChart> {
  const readingsOf = (name: SignListName) => (signs[name] ?? []).filter(Boolean)
  const hasReadings = (name: SignListName) =>
    readingsOf(name).length > 0 || readingsOf(secondLists[name] ?? name).length > 0
  const visibleChartCreators = (Object.entries(chartCreators) as [SignListName, CreateChart][]).filter(
    ([name]) => hasReadings(name)
  )
  return Object.fromEntries(
    visibleChartCreators.map(([name, createChart]) => [name, createChart(readingsOf(name), readingsOf)])
  )
}

export const vitalCharts = (signs: VitalSignSet = {}, isNewestFirst = true) =>
  chartsOf(signs, {
    TiWenList: (temperatures, readingsOf) =>
      temperatureChart(temperatures, readingsOf('MaiBoList'), isNewestFirst),
    HuXiList: breathingChart,
    XueTangList: glucoseChart,
    XueYaList: pressureChart,
    ZongRuLiangList: (intake, readingsOf) => fluidChart(intake, readingsOf('ZongChuLiangList')),
    TangNiaoZXTList: (glucose, readingsOf) => diabetesChartByTime(glucose, readingsOf('TangNiaoZTTList')),
    TangNiaoLXTList: (glucose, readingsOf) => diabetesChartByDate(glucose, readingsOf('TangNiaoLTTList'))
  })
