import type { PieSeriesOption } from 'echarts/charts'
import type { TooltipComponentOption } from 'echarts/components'
import type { ComposeOption } from 'echarts/core'
import { createTextBox } from '@/kit/charts/textBox'

/** A pie of shares in percent. */
interface PieChart {
  /** What the shares are of; shown when a slice is touched. */
  name: string
  slices: Slice[]
}

interface Slice {
  name: string
  value: number
  /** Pulled out from the start, like a tapped slice. */
  isChosen?: boolean
}

type PieChartOptions = ComposeOption<PieSeriesOption | TooltipComponentOption>

const colours = ['#7cb5ec', '#90ed7d', '#f7a35c', '#8085e9', '#f15c80', '#e4d354']

/** A gradient, darker towards the slice's edge. */
function gradientOf(colour: string) {
  const darkerColour = colour.replace(/[\da-f]{2}/g, hexPair =>
    Math.round(parseInt(hexPair, 16) * 0.7)
      .toString(16)
      .padStart(2, '0')
  )
  const colorStops = [
    { offset: 0, color: colour },
    { offset: 1, color: darkerColour }
  ]
  return { type: 'radial', x: 0.5, y: 0.5, r: 0.7, colorStops } as const
}

export const pieOptions = ({ name, slices }: PieChart): PieChartOptions => ({
  tooltip: {
    confine: true,
    formatter: tooltipItems => {
      const { name: sliceName, value } = slices[[tooltipItems].flat()[0].dataIndex]
      return createTextBox([sliceName, `${name}：${value.toFixed(1)}%`])
    }
  },
  series: {
    type: 'pie',
    name,
    radius: '48%',
    selectedMode: 'single',
    label: {
      formatter: ({ dataIndex }) => `${slices[dataIndex].name}\n${slices[dataIndex].value.toFixed(1)} %`
    },
    labelLine: { length: 10, length2: 6 },
    data: slices.map(({ isChosen, ...slice }, index) => ({
      ...slice,
      selected: isChosen,
      itemStyle: { color: gradientOf(colours[index % colours.length]) }
    }))
  }
})
