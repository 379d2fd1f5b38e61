import type { BarSeriesOption } from 'echarts/charts'
import type { GridComponentOption, LegendComponentOption, TooltipComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'
import { createTextBox } from './textBox'

/** Counts as horizontal bars, a group for each category. `ChartView.vue` draws its options. */
export interface BarChart {
  categories: string[]
  /** The unit of the counts, written at the far end of the scale. */
  unit: string
  /** Each with a value for every category. */
  series: { name: string; color: string; values: (number | undefined)[] }[]
}

type BarChartOptions = ComposeOption<
  BarSeriesOption | GridComponentOption | LegendComponentOption | TooltipComponentOption
>

export const barOptions = ({ categories, unit, series }: BarChart): BarChartOptions => ({
  grid: { left: 94, right: 44, top: 36, bottom: 24 },
  legend: { top: 0, itemWidth: 10, itemHeight: 10 },
  tooltip: {
    confine: true,
    formatter: touchedItem => {
      const { name, seriesName, value } = [touchedItem].flat()[0]
      return createTextBox([name, `${seriesName}：${value}${unit}`])
    }
  },
  xAxis: { type: 'value', name: unit, nameGap: 12, min: 0, minInterval: 1, splitNumber: 3 },
  yAxis: { type: 'category', data: categories, inverse: true, axisLabel: { width: 74, overflow: 'break' } },
  series: series.map(({ name, color, values }) => ({
    type: 'bar',
    name,
    color,
    data: values,
    barGap: '10%',
    barCategoryGap: '16%',
    label: { show: true, position: 'right', fontSize: 11 }
  }))
})
