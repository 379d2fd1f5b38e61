import type { LineChart, Point } from './chart'

/** Where a point stands on the way: at its time, or else at its position. */
export const placeOf = ({ time }: Point, position: number) => time ?? position

export const HOUR = 3_600_000
const WEEK = 7 * 24 * HOUR
/** Some four screens. */
export const WEEK_WIDTH = 1350
/** Beside a long chart, and again before its first time and after its last, in px. */
export const SIDE = 16

/** Room for most readings: a fever that is taken again, and again, doesn't stretch the days around it. */
function widthOf(points: Point[], step: number) {
  const times = [...new Set(points.flatMap(({ time }) => time ?? []))].toSorted((a, b) => a - b)
  if (!times.length) return step * points.length
  const length = times.at(-1)! - times[0]
  const gaps = times.slice(1).map((time, position) => time - times[position])
  const usualGap = gaps.toSorted((a, b) => a - b)[gaps.length >> 1] ?? Infinity
  const readings = Math.max(points.length, length / usualGap)
  return Math.min(WEEK_WIDTH * Math.max(1, length / WEEK), 4 * SIDE + step * readings)
}

/** In px, without the scales; 0 for a chart that always fits the page. */
export const leastWidth = ({ step, lines }: LineChart) =>
  step ? Math.max(0, ...lines.map(({ points }) => widthOf(points, step))) : 0

/** What it has on a phone. */
export const usualWidth = (chart: LineChart) => Math.max(280, leastWidth(chart))

/** A part of a chart's length, from 0 at its first point to 1 at its last. */
export type Stretch = [from: number, to: number]

/** The times, or else the positions, at which a stretch begins and ends. */
export function endsOf({ categories, lines }: LineChart, [from, to]: Stretch) {
  const times = lines.flatMap(({ points }) => points.flatMap(({ time }) => time ?? []))
  const [first, last] = categories ? [0, categories.length - 1] : [Math.min(...times), Math.max(...times)]
  return [first + from * (last - first), first + to * (last - first)] as const
}

/** Round times within a stretch, at least some 80 px apart; or else the first reading's own. */
export function timeMarks(chart: LineChart, stretch: Stretch) {
  const [first, last] = endsOf(chart, [0, 1])
  const least = ((last - first) * 80) / usualWidth(chart) / HOUR
  const step = HOUR * ([1, 2, 4, 6, 12].find(hours => hours >= least) ?? 24 * Math.ceil(least / 24))
  const [from, to] = endsOf(chart, stretch).map(time => Math.min(last, Math.max(first, time)) / step)
  const start = Math.ceil(from!)
  const marks = Array.from({ length: Math.floor(to!) - start + 1 }, (_, n) => (start + n) * step)
  return marks.length ? marks : [first]
}
