import type { LineSeriesOption } from 'echarts/charts'
import type { Line, LineChart } from './chart'
import { xOf } from './places'

type LabelLayout = Extract<NonNullable<LineSeriesOption['labelLayout']>, (...args: never[]) => unknown>
type Box = Pick<DOMRectReadOnly, 'x' | 'y' | 'width' | 'height'>

/** Deeper colours for numbers, because some lines are too pale. */
const textColors: Record<string, string> = { '#00ff00': '#3d7a00', '#6495ed': '#2f62c4', red: '#d80000' }
export const textColorOf = (color = '') => textColors[color] ?? color

/**
 * The numbers of a line. `height` runs from 0 to 1 if the scale has `min` and `max`, and else is the value itself.
 * `width` is a guess in px.
 */
function numberLabelsOf({ scaleIndex = 0, points }: Line, { scales }: LineChart) {
  const { min = 0, max = 1 } = scales[scaleIndex]
  return points.map((point, position) => ({
    x: xOf(point, position),
    height: ((point.value ?? NaN) - min) / (max - min),
    width: 7 * String(point.text ?? point.value).length
  }))
}

type NumberLabels = ReturnType<typeof numberLabelsOf>

/** The height of a line at a place between its points, which are in order; NaN if the line has no points. */
function heightAt(points: NumberLabels, x: number) {
  const [previousPoint, nextPoint] = [points.findLast(one => one.x <= x), points.find(one => one.x >= x)]
  if (!previousPoint || !nextPoint || previousPoint.x === nextPoint.x)
    return (previousPoint ?? nextPoint)?.height ?? NaN
  const fraction = (x - previousPoint.x) / (nextPoint.x - previousPoint.x)
  return previousPoint.height + fraction * (nextPoint.height - previousPoint.height)
}

/** Shares of the chart's height that a number needs: between two lines, and below its point at the chart's foot. */
const ROOM_BETWEEN_LINES = 0.12
const ROOM_AT_FOOT = 0.08

/**
 * Tells whether a number stands above or below its point: not between two close lines, where it could belong to
 * either. Of points so close that their numbers would cover each other, only the highest and the lowest have one.
 */
export function createLabelSideFinder(chart: LineChart, lineIndex: number, pxPerUnit: number) {
  const labelsByLine = chart.lines.map(line => numberLabelsOf(line, chart))
  const [ownLabels = [], otherLabels = []] = [lineIndex, 1 - lineIndex].map(line =>
    (labelsByLine[line] ?? []).filter(({ height }) => !isNaN(height)).toSorted((a, b) => a.x - b.x)
  )
  return (position: number): { side?: 'top' | 'bottom'; isCrowded?: boolean } => {
    const { x, height, width } = labelsByLine[lineIndex][position]
    const closeLabels = ownLabels.filter(one => Math.abs(one.x - x) * pxPerUnit < (one.width + width) / 2)
    const isHighest = closeLabels.every(one => one.height <= height)
    const isLowest = closeLabels.every(one => one.height >= height)
    if (!isHighest && !isLowest) return {}
    const riseToOtherLine = heightAt(otherLabels, x) - height
    const isOtherLineAbove = riseToOtherLine > 0 || (riseToOtherLine === 0 && lineIndex > 0)
    const isOtherLineClose = Math.abs(riseToOtherLine) < ROOM_BETWEEN_LINES
    const isAlone = isHighest && isLowest
    // A lone number avoids the other line. Otherwise the highest stands above and the lowest below, if there is room.
    const isBelow = isAlone || isOtherLineClose ? isOtherLineAbove : isLowest
    return { side: isBelow && height > ROOM_AT_FOOT ? 'bottom' : 'top', isCrowded: closeLabels.length > 1 }
  }
}

const rowDistances = Array.from({ length: 20 }, (_, row) => row)

/** How far labels may overlap, in px: their text has space around it. */
const MAX_OVERLAP = 2
const boxesOverlap = (one: Box, other: Box) =>
  one.x + MAX_OVERLAP < other.x + other.width &&
  other.x + MAX_OVERLAP < one.x + one.width &&
  one.y + MAX_OVERLAP < other.y + other.height &&
  other.y + MAX_OVERLAP < one.y + one.height

/**
 * Keeps labels apart. Numbers, which are in the first `numberedSeriesCount` series, stay at their points or are
 * hidden. Words move up or down, between `top` and `bottom`, until they cover nothing.
 */
export function keepLabelsApart(numberedSeriesCount: number, top: number, bottom: number): LabelLayout {
  const placedBoxes = new Map<string, Box[]>()
  return ({ seriesIndex, dataIndex, rect, labelRect }) => {
    const labelKey = `${seriesIndex} ${dataIndex}`
    // The chart is being drawn anew.
    if (placedBoxes.has(labelKey)) placedBoxes.clear()
    if (seriesIndex < numberedSeriesCount) {
      placedBoxes.set(labelKey, [rect, labelRect])
      return { hideOverlap: true }
    }
    const { y, height } = labelRect
    const isFreeAfterMove = (dy: number) => {
      const box = { ...labelRect, y: y + dy }
      return (
        box.y >= top &&
        box.y + height <= bottom &&
        ![...placedBoxes.values()].flat().some(one => boxesOverlap(one, box))
      )
    }
    const possibleMoves = rowDistances.flatMap(rowsAway => [
      rowsAway * (MAX_OVERLAP - height),
      rowsAway * (height - MAX_OVERLAP)
    ])
    const dy = possibleMoves.find(isFreeAfterMove) ?? 0
    placedBoxes.set(labelKey, [{ ...labelRect, y: y + dy }])
    return { dy }
  }
}
