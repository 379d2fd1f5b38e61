import type { EChartsCoreOption } from 'echarts/core'
import { dateToStr } from '@/script/dates'
import { createTextBox } from '@/kit/charts/textBox'

const m_chartsStyle = {
  chartBackgroundColor: 'rgba(255,255,255,1)',
  chartTitleSize: 22,
  tooltipTitleSize: 12,
  tooltipContentSize: 12,
  gridLineColor: 'rgba(224,224,224,0.6)',
  plotOptionsColor: 'rgba(0,0,0,0.5)',
  tooltipTitleColor: 'rgba(0,0,0,0.6)',
  chartTitleColor: 'rgba(0,0,0,0.8)',
  isShowShadow: false,
  isShowLabels: true,
  isShared: true,
  inverted: false,
  pie_showInLegend: false,
  isDate: false
}
type ChartStyle = typeof m_chartsStyle
type StyleOverrides = { [Key in keyof ChartStyle]?: ChartStyle[Key] | '' | null }

const m_chartsColors =
  '#7cb5ec #90ed7d #f7a35c #8085e9 #f15c80 #e4d354 #434348 #8085e8 #8d4653 #91e8e1'.split(' ')

export interface ChartDescription {
  name: string
  /** "line", "column" or "pie". */
  type: string
  style?: StyleOverrides | null
  data: Series[]
}

interface Series {
  name: string
  /** A point of the type "time" stands at `x`, in milliseconds, if the style asks for dates. */
  data: { name: string; y: number; x?: number; type?: string }[]
}

/** The default style with the given values; empty ones keep the default. */
export const setMyChartsStyle = (style?: StyleOverrides | null): ChartStyle => ({
  ...m_chartsStyle,
  ...Object.fromEntries(Object.entries(style ?? {}).filter(([, value]) => (value ?? '') !== ''))
})

/** The options for `ChartView.vue`; undefined without a description and for an unknown type. */
export function m_MakeChart(description: ChartDescription | null) {
  if (!description) return undefined
  const { name, type, data } = description
  const style = setMyChartsStyle(description.style)
  const commonOptions = {
    backgroundColor: style.chartBackgroundColor,
    title: {
      text: name,
      top: 30,
      textStyle: { fontSize: style.chartTitleSize, color: style.chartTitleColor }
    }
  }
  if (type === 'pie') return { ...commonOptions, ...pieChartOptions(data, style) } satisfies EChartsCoreOption
  if (type === 'line' || type === 'column')
    return { ...commonOptions, ...axisChartOptions(type, data, style) }
}

const shadowStyle = ({ isShowShadow }: ChartStyle) =>
  isShowShadow ? { shadowBlur: 3, shadowColor: '#0005' } : {}

interface TouchedPoint {
  name: string
  seriesName: string
  seriesIndex: number
  dataIndex: number
  percent: number
}

function axisChartOptions(type: 'line' | 'column', allSeries: Series[], style: ChartStyle) {
  const isTimePoint = (point: Series['data'][number]) => style.isDate && point.type === 'time'
  const firstSeriesPoints = allSeries[0]?.data ?? []
  const baseAxis = firstSeriesPoints.some(isTimePoint)
    ? { type: 'time', axisLabel: { formatter: (time: number) => dateToStr(new Date(time), 'MM-dd hh') } }
    : {
        type: 'category',
        data: firstSeriesPoints.map(point => point.name),
        axisLabel: { interval: 0, fontSize: 11 }
      }
  const valueAxis = { type: 'value', splitLine: { lineStyle: { color: style.gridLineColor } } }

  function formatter(pointOrPoints: TouchedPoint | TouchedPoint[]) {
    const points = [pointOrPoints].flat()
    const lines = points.map(one => `${one.seriesName}: ${allSeries[one.seriesIndex].data[one.dataIndex].y}`)
    const tooltipBox = createTextBox([points[0].name, ...lines])
    const headingStyle = { color: style.tooltipTitleColor, fontSize: `${style.tooltipTitleSize}px` }
    Object.assign(tooltipBox.querySelector('b')!.style, headingStyle)
    return tooltipBox
  }
  const textStyle = { fontSize: style.tooltipContentSize }
  return {
    color: m_chartsColors,
    grid: { top: 76, right: 12, bottom: 52, left: 36 },
    legend: { bottom: 4 },
    tooltip: { trigger: style.isShared ? 'axis' : 'item', confine: true, textStyle, formatter },
    xAxis: style.inverted ? valueAxis : baseAxis,
    yAxis: style.inverted ? baseAxis : valueAxis,
    series: allSeries.map(({ name, data }) => ({
      type: type === 'line' ? type : 'bar',
      name,
      barGap: '20%',
      itemStyle: { borderWidth: 1, ...shadowStyle(style) },
      label: {
        show: style.isShowLabels,
        position: style.inverted ? 'right' : 'top',
        color: style.plotOptionsColor
      },
      data: data.map(point => ({
        name: point.name,
        value: !isTimePoint(point) ? point.y : style.inverted ? [point.y, point.x] : [point.x, point.y]
      }))
    }))
  }
}

/** Several series stand side by side. */
const pieChartOptions = (allSeries: Series[], style: ChartStyle) => ({
  legend: { show: style.pie_showInLegend, bottom: 4 },
  tooltip: {
    confine: true,
    formatter: ({ name, seriesName, percent }: TouchedPoint) =>
      createTextBox([name, `${seriesName}: ${percent.toFixed(1)}%`])
  },
  series: allSeries.map(({ name, data }, index) => ({
    type: 'pie',
    name,
    top: 76,
    left: `${(100 * index) / allSeries.length}%`,
    width: `${100 / allSeries.length}%`,
    radius: '44%',
    selectedMode: 'single',
    itemStyle: shadowStyle(style),
    labelLine: { length: 6, length2: 2 },
    label: {
      show: style.isShowLabels,
      color: style.plotOptionsColor,
      formatter: '{b}\n{c}',
      fontSize: 10,
      overflow: 'none'
    },
    data: data.map(({ name, y }) => ({ name, value: y }))
  }))
})
