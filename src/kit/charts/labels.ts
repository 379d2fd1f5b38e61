import type { LineSeriesOption } from 'echarts/charts'
import type { Line, LineChart } from './chart'
import { placeOf } from './places'

type Layout = Extract<NonNullable<LineSeriesOption['labelLayout']>, (...args: never[]) => unknown>
type Box = Pick<DOMRectReadOnly, 'x' | 'y' | 'width' | 'height'>

/** The lines' own colours are too pale for small numbers. */
const inks: Record<string, string> = { '#00ff00': '#3d7a00', '#6495ed': '#2f62c4', red: '#d80000' }
export const inkOf = (color = '') => inks[color] ?? color

/** The numbers of a line: how high they stand, from 0 to 1 where the ends of the scale are set, and how wide in px. */
function numbersOf({ scale = 0, points }: Line, { scales }: LineChart) {
  const { min = 0, max = 1 } = scales[scale]
  return points.map((point, position) => ({
    place: placeOf(point, position),
    height: ((point.value ?? NaN) - min) / (max - min),
    width: 7 * String(point.text ?? point.value).length
  }))
}

type Numbers = ReturnType<typeof numbersOf>

/** How high a line with points in this order runs at a place: NaN without a line. */
function heightAt(points: Numbers, place: number) {
  const [before, after] = [points.findLast(one => one.place <= place), points.find(one => one.place >= place)]
  if (!before || !after || before.place === after.place) return (before ?? after)?.height ?? NaN
  const part = (place - before.place) / (after.place - before.place)
  return before.height + part * (after.height - before.height)
}

/** Parts of the chart's height that a number needs between two lines, and below the lower one. */
const ROOM = 0.12
const FLOOR = 0.08

/**
 * Tells on which side of its point a number stands: not between two lines, where it could belong to either. Of points
 * so close that their numbers would cover each other, only the highest and the lowest have theirs, above and below.
 */
export function sideOf(chart: LineChart, index: number, pxPerPlace: number) {
  const numbers = chart.lines.map(line => numbersOf(line, chart))
  const [own = [], other = []] = [index, 1 - index].map(line =>
    (numbers[line] ?? []).filter(({ height }) => !isNaN(height)).toSorted((a, b) => a.place - b.place)
  )
  return (position: number): { side?: 'top' | 'bottom'; isCrowded?: boolean } => {
    const { place, height, width } = numbers[index][position]
    const close = own.filter(one => Math.abs(one.place - place) * pxPerPlace < (one.width + width) / 2)
    const isHighest = close.every(one => one.height <= height)
    const isLowest = close.every(one => one.height >= height)
    if (!isHighest && !isLowest) return {}
    const above = heightAt(other, place) - height
    const isOuter = isHighest === isLowest || Math.abs(above) < ROOM
    const isBelow = isOuter ? above > 0 || (above === 0 && index > 0) : isLowest
    return { side: isBelow && height > FLOOR ? 'bottom' : 'top', isCrowded: close.length > 1 }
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
 * Numbers stay at their points, and one that has no room isn't shown. The words after them, between two heights, go as
 * many rows away as it takes to cover no number, point or other word.
 */
export function keepApart(numbered: number, top: number, bottom: number): Layout {
  const placed = new Map<string, Box[]>()
  return ({ seriesIndex, dataIndex, rect, labelRect }) => {
    const key = `${seriesIndex} ${dataIndex}`
    // The chart is drawn anew.
    if (placed.has(key)) placed.clear()
    if (seriesIndex < numbered) {
      placed.set(key, [rect, labelRect])
      return { hideOverlap: true }
    }
    const { y, height } = labelRect
    const isFree = (dy: number) => {
      const box = { ...labelRect, y: y + dy }
      return (
        box.y >= top && box.y + height <= bottom && ![...placed.values()].flat().some(one => covers(one, box))
      )
    }
    const moves = rows.flatMap(away => [away * (AIR - height), away * (height - AIR)])
    const dy = moves.find(isFree) ?? 0
    placed.set(key, [{ ...labelRect, y: y + dy }])
    return { dy }
  }
}
