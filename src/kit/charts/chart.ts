import type { LineSeriesOption } from 'echarts/charts'
import type { GridComponentOption, LegendComponentOption, TooltipComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'

/** A line chart as a page describes it. `LineChart.vue` draws it. */
export interface LineChart {
  title?: string
  subtitle?: string
  /** Labels below the points, in the same order. Absent: every point has a `time`. */
  categories?: string[]
  /** A category is written on two lines, broken at the first such character. */
  lineBreakCharacter?: string
  isAxisReversed?: boolean
  /** Time or position of the newest reading, which is marked "最新". */
  newestX?: number
  /** One at the left and maybe one at the right. */
  scales: Scale[]
  lines: Line[]
  /** Dashed lines across the chart. */
  limits?: { value: number; color: string }[]
  /** What lies between these two values is shaded. */
  shadedRange?: [from: number, to: number]
  /** Width for each point in px: a long chart scrolls sideways between its scales. */
  pointWidth?: number
}

interface Scale {
  title: string
  min?: number
  max?: number
  /** Distance between the marks. */
  interval?: number
  /** Its marks are whole numbers. */
  hasWholeNumbers?: boolean
}

export interface Line {
  /** Lines with names are listed above the chart. */
  name?: string
  color?: string
  symbol?: PointSymbol
  /** Written behind a value when it is touched. */
  unit?: string
  /** Values show at a touch only; 'line' leaves the points out too. */
  drawnParts?: 'lineAndPoints' | 'line'
  /** Index of its scale in `scales`. */
  scaleIndex?: 0 | 1
  isSmooth?: boolean
  points: Point[]
}

export interface Point {
  /** undefined leaves a gap. */
  value: number | undefined
  /** What was written instead of a plain number. Without a value it stands at the edge of the chart. */
  text?: string
  /** In place of the line's unit. */
  unit?: string
  /** Milliseconds, shown as the clock time in UTC. */
  time?: number
  color?: string
  symbol?: PointSymbol
  /** In place of the line's name. */
  name?: string
}

type PointSymbol = 'circle' | 'square' | 'diamond' | 'triangle'

export type ChartOptions = ComposeOption<
  LineSeriesOption | GridComponentOption | LegendComponentOption | TooltipComponentOption
>
