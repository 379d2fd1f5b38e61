import { expect, test } from 'vitest'
import { init } from './engine'
import type { LineChart } from './chart'
import { lineOptions } from './lineChart'
import { minChartWidth } from './places'
import { scaleWidths } from './scales'

const chartOf = (times: (number | undefined)[], categories?: string[]): LineChart => ({
  categories,
  pointWidth: 30,
  scales: [{ title: '' }],
  lines: [{ points: times.map(time => ({ time, value: 37 })) }]
})

test.each([
  ['time', chartOf([0, 80, 90, 100]), ['none', undefined, undefined, undefined]],
  ['position', chartOf(Array(4).fill(undefined), [...'abcd']), ['none', 'none', undefined, undefined]]
])('by %s, only points in the detailed half have symbols, and the line stays whole', (_, chart, symbols) => {
  const [line] = lineOptions(chart, 'left', [0.5, 1]).series as { data: { symbol?: string }[] }[]
  expect(line!.data.map(({ symbol }) => symbol)).toEqual(symbols)
})

test.each([3, 14, 24])('%i readings with the newest first fill the width of their chart', count => {
  const times = Array.from({ length: count }, (_, n) => Date.UTC(2024, 2, 1, 2 + n * 4))
  const chart = { ...chartOf(times), isAxisReversed: true }
  const width = Math.max(375, minChartWidth(chart))
  const drawing = init(null, null, { ssr: true, renderer: 'svg', width, height: 300 })
  drawing.setOption(lineOptions(chart))
  const [oldest, newest] = [times[0], times.at(-1)!].map(time =>
    drawing.convertToPixel({ xAxisIndex: 0 }, time)
  )
  drawing.dispose()
  expect(oldest - newest).toBeGreaterThan(0.6 * width)
})

test('a number is drawn over the limit that it lies on', () => {
  const chart = { ...chartOf([undefined], ['']), limits: [{ value: 37, color: '#f00' }] }
  const drawing = init(null, null, { ssr: true, renderer: 'svg', width: 375, height: 235 })
  drawing.setOption(lineOptions(chart))
  const picture = drawing.renderToSVGString()
  drawing.dispose()
  expect(picture.indexOf('stroke="#f00"')).toBeGreaterThan(0)
  expect(picture.indexOf('stroke="#f00"')).toBeLessThan(picture.lastIndexOf('>37<'))
})

test('a scale up to 0.02, which also shows 0.005, gets more room than one up to 20', () => {
  const [small, large] = [0.02, 20].map(max => scaleWidths({ scales: [{ title: '', max }], lines: [] })[0])
  expect(small).toBeGreaterThan(large!)
})
