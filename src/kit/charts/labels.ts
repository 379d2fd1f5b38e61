import type { LineSeriesOption } from 'echarts/charts'
import type { Line, LineChart } from './chart'
import { xOf } from './places'

type Layout = Extract<NonNullable<LineSeriesOption['labelLayout']>, (...args: never[]) => unknown>
type Box = Pick<DOMRectReadOnly, 'x' | 'y' | 'width' | 'height'>

/** Deeper colours for numbers, because some lines are too pale. */
const textColors: Record<string, string> = { '#00ff00': '#3d7a00', '#6495ed': '#2f62c4', red: '#d80000' }
export const textColorOf = (color = '') => textColors[color] ?? color

/** The numbers of a line. `height` runs from 0 to 1 if the scale has `min` and `max`; `width` is a guess in px. */
function numbersOf({ scale = 0, points }: Line, { scales }: LineChart) {
  const { min = 0, max = 1 } = scales[scale]
  return points.map((point, position) => ({
    place: xOf(point, position),
    height: ((point.value ?? NaN) - min) / (max - min),
    width: 7 * String(point.text ?? point.value).length
  }))
}

type Numbers = ReturnType<typeof numbersOf>

/** The height of a line at a place between its points, which are in order; NaN if the line has no points. */
function heightAt(points: Numbers, place: number) {
  const [before, after] = [points.findLast(one => one.place <= place), points.find(one => one.place >= place)]
  if (!before || !after || before.place === after.place) return (before ?? after)?.height ?? NaN
  const part = (place - before.place) / (after.place - before.place)
  return before.height + part * (after.height - before.height)
}

/** Shares of the chart's height that a number needs: between two lines, and below its point at the chart's foot. */
const ROOM = 0.12
const FLOOR = 0.08

/**
 * Tells whether a number stands above or below its point: not between two close lines, where it could belong to
 * either. Of points so close that their numbers would cover each other, only the highest and the lowest have one.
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

/** How far labels may overlap, in px: their text has space around it. */
const AIR = 2
const covers = (one: Box, other: Box) =>
  one.x + AIR < other.x + other.width &&
  other.x + AIR < one.x + one.width &&
  one.y + AIR < other.y + other.height &&
  other.y + AIR < one.y + one.height

/**
 * Keeps labels apart. Numbers, which are in the first `numbered` series, stay at their points or are hidden. Words
 * move up or down, between `top` and `bottom`, until they cover nothing.
 */
export function keepApart(numbered: number, top: number, bottom: number): Layout {
  const placed = new Map<string, Box[]>()
  return ({ seriesIndex, dataIndex, rect, labelRect }) => {
    const key = `${seriesIndex} ${dataIndex}`
    // The chart is being drawn anew.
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
