import type { LineChart, ChartOptions } from './chart'

/** Room above and below the lines, in px. */
export const verticalEdges = ({ lines, lineBreakCharacter }: LineChart) => ({
  top: lines.some(line => line.name) ? 60 : 36,
  bottom: lineBreakCharacter ? 42 : 30
})

const scaleValuesOf = ({ lines }: LineChart, scaleIndex: number) =>
  lines.flatMap(line =>
    (line.scaleIndex ?? 0) === scaleIndex ? line.points.flatMap(({ value }) => value ?? []) : []
  )

/** Room for the numbers of the lowest and the highest point. A scale that begins near 0 gets none below. */
function boundaryGapFor(values: number[]): [string, string] {
  const [lowest, highest] = [Math.min(...values), Math.max(...values)]
  return [lowest >= 0 && lowest < (highest - lowest) / 10 ? '0%' : '10%', '10%']
}

/** The axes, with `left` and `right` px of room. Titles begin 8 px from the edge and may be as wide as the chart. */
export const valueAxes = (chart: LineChart, [left, right] = [8, 8]) =>
  chart.scales.map(({ title, min, max, interval, hasWholeNumbers }, scaleIndex) => ({
    type: 'value' as const,
    name: title,
    nameTextStyle: scaleIndex
      ? { align: 'right' as const, padding: [0, 8 - right!, 0, 0] }
      : { align: 'left' as const, padding: [0, 0, 0, 8 - left!] },
    min,
    max,
    // An end that was set is rarely a round number.
    axisLabel: { showMaxLabel: max === undefined, showMinLabel: Number.isInteger(min ?? 0) },
    minInterval: hasWholeNumbers ? 1 : 0,
    scale: true,
    interval,
    boundaryGap: boundaryGapFor(scaleValuesOf(chart, scaleIndex)),
    splitLine: { show: !scaleIndex }
  }))

/** In px, at the left and at the right. */
export const scaleWidths = (chart: LineChart) =>
  [0, 1].map(scaleIndex => {
    if (!chart.scales[scaleIndex]) return 8
    const highest = chart.scales[scaleIndex].max ?? Math.max(0, ...scaleValuesOf(chart, scaleIndex))
    // A scale up to 0.02 also shows 0.005.
    const markInterval = Number((highest / 5).toPrecision(1))
    return Math.max(
      34,
      14 + 7 * Math.round(highest).toLocaleString('en').length,
      6 + 7 * String(markInterval).length
    )
  }) as [number, number]

/** The scales alone: they stay in sight while a long chart scrolls between them. */
export function scaleOptions(chart: LineChart): ChartOptions {
  const [left, right] = scaleWidths(chart)
  return {
    animation: false,
    grid: { ...verticalEdges(chart), left, right, outerBoundsMode: 'none' },
    xAxis: { type: 'category', show: false },
    yAxis: valueAxes(chart, [left, right]).map(axis => ({ ...axis, splitLine: { show: false } })),
    // The lowest and highest value are enough to set the scales.
    series: chart.scales.map((_, scaleIndex) => {
      const values = scaleValuesOf(chart, scaleIndex)
      return {
        type: 'line',
        yAxisIndex: scaleIndex,
        silent: true,
        symbol: 'none',
        lineStyle: { width: 0 },
        data: values.length ? [Math.min(...values), Math.max(...values)] : []
      }
    })
  }
}
