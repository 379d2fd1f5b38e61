import type { LineSeriesOption } from 'echarts/charts'
import type { Line, LineChart, Point } from './lineChart'

type Layout = Extract<NonNullable<LineSeriesOption['labelLayout']>, (...args: never[]) => unknown>
type Box = Pick<DOMRectReadOnly, 'x' | 'y' | 'width' | 'height'>

/** The lines' own colours are too pale for small numbers. */
const inks: Record<string, string> = { '#00ff00': '#3d7a00', '#6495ed': '#2f62c4', red: '#d80000' }
export const inkOf = (color = '') => inks[color] ?? color

/** Where a point stands on the way: at its time, or else at its position. */
export const placeOf = ({ time }: Point, position: number) => time ?? position

/** How high the points of a line lie: from 0 to 1 where the ends of the scale are set. */
function heightsOf({ scale = 0, points }: Line, { scales }: LineChart) {
  const { min = 0, max = 1 } = scales[scale]!
  return points.map((point, position) => ({
    place: placeOf(point, position),
    height: ((point.value ?? NaN) - min) / (max - min)
  }))
}

/** Tells of a point whether the other line runs above it: its number stands below it then, clear of the other's. */
export function isLower(chart: LineChart, index: number) {
  const heights = chart.lines.map(line => heightsOf(line, chart))
  const others = heights[1 - index]?.filter(({ height }) => !isNaN(height)) ?? []
  return (position: number) => {
    const { place, height } = heights[index]![position]!
    const distance = (one: { place: number }) => Math.abs(one.place - place)
    const nearest = others.reduce((one, next) => (distance(next) < distance(one) ? next : one), others[0])
    return !!nearest && (height < nearest.height || (height === nearest.height && index > 0))
  }
}

const rows = Array.from({ length: 20 }, (_, row) => row)

/** Labels may touch: there is air around their words. */
const AIR = 2
const covers = (one: Box, other: Box) =>
  one.x + AIR < other.x + other.width &&
  other.x + AIR < one.x + one.width &&
  one.y + AIR < other.y + other.height &&
  other.y + AIR < one.y + one.height

/**
 * Places the labels of a chart between two heights: each at its point, or else as many rows away as it takes to cover
 * no other, nor a point that came before.
 */
export function keepApart(top: number, bottom: number): Layout {
  const placed = new Map<string, Box[]>()
  return ({ seriesIndex, dataIndex, rect, labelRect }) => {
    const key = `${seriesIndex} ${dataIndex}`
    // The chart is drawn anew.
    if (placed.has(key)) placed.clear()
    const { y, height } = labelRect
    const isFree = (dy: number) => {
      const box = { ...labelRect, y: y + dy }
      return (
        box.y >= top && box.y + height <= bottom && ![...placed.values()].flat().some(one => covers(one, box))
      )
    }
    const row = (y < rect.y ? -1 : 1) * (height - AIR)
    const across = 2 * (rect.y - y) + rect.height - height
    // The other line is on the other side of the point.
    const moves = rows.flatMap(away => [away * row, (away + 1) * row, across - away * row])
    const dy = moves.find(isFree) ?? 0
    placed.set(key, [rect, { ...labelRect, y: y + dy }])
    return { dy }
  }
}
