import type { LineChart, Point } from './chart'

/** A point's place on the horizontal axis: its time, or else its position. */
export const xOf = ({ time }: Point, position: number) => time ?? position

export const HOUR = 3_600_000
const WEEK = 7 * 24 * HOUR
/** Greatest width of a week, in px: about four screens. */
export const WEEK_WIDTH = 1350
/** Free room in px beside a long chart, and again before its first time and after its last. */
export const SIDE_ROOM = 16

/** The width that gives most readings room. A few in quick succession, as during a fever, don't stretch the chart. */
function neededWidth(points: Point[], pointWidth: number) {
  const times = [...new Set(points.flatMap(({ time }) => time ?? []))].toSorted((a, b) => a - b)
  if (!times.length) return pointWidth * points.length
  const duration = times.at(-1)! - times[0]
  const gaps = times.slice(1).map((time, position) => time - times[position])
  const usualGap = gaps.toSorted((a, b) => a - b)[gaps.length >> 1] ?? Infinity
  const placeCount = Math.max(points.length, duration / usualGap)
  return Math.min(WEEK_WIDTH * Math.max(1, duration / WEEK), 4 * SIDE_ROOM + pointWidth * placeCount)
}

/** In px, without the scales; 0 for a chart that always fits the page. */
export const minChartWidth = ({ pointWidth, lines }: LineChart) =>
  pointWidth ? Math.max(0, ...lines.map(({ points }) => neededWidth(points, pointWidth))) : 0

/** The width of a chart on a phone, in px. */
export const phoneChartWidth = (chart: LineChart) => Math.max(280, minChartWidth(chart))

/** A part of a chart's length, from 0 at its first point to 1 at its last. */
export type Stretch = [from: number, to: number]

/** The times, or else the positions, at which a stretch begins and ends. */
export function stretchEnds({ categories, lines }: LineChart, [from, to]: Stretch) {
  const times = lines.flatMap(({ points }) => points.flatMap(({ time }) => time ?? []))
  const [first, last] = categories ? [0, categories.length - 1] : [Math.min(...times), Math.max(...times)]
  return [first + from * (last - first), first + to * (last - first)] as const
}

/** The times to write on the axis: round hours within a stretch, at least 80 px apart, or else the first time. */
export function timeMarks(chart: LineChart, stretch: Stretch) {
  const [first, last] = stretchEnds(chart, [0, 1])
  const leastHours = ((last - first) * 80) / phoneChartWidth(chart) / HOUR
  const markInterval =
    HOUR * ([1, 2, 4, 6, 12].find(hours => hours >= leastHours) ?? 24 * Math.ceil(leastHours / 24))
  const [fromInIntervals, toInIntervals] = stretchEnds(chart, stretch).map(
    time => Math.min(last, Math.max(first, time)) / markInterval
  )
  const start = Math.ceil(fromInIntervals!)
  const marks = Array.from(
    { length: Math.floor(toInIntervals!) - start + 1 },
    (_, markIndex) => (start + markIndex) * markInterval
  )
  return marks.length ? marks : [first]
}
