import { expect, test } from 'vitest'
import { lineOptions, type LineChart } from './lineChart'

const chartOf = (times: (number | undefined)[], categories?: string[]): LineChart => ({
  categories,
  step: 30,
  scales: [{ title: '' }],
  lines: [{ points: times.map(time => ({ time, value: 37 })) }]
})

test.each([
  ['time', chartOf([0, 80, 90, 100]), ['none', undefined, undefined, undefined]],
  ['position', chartOf(Array(4).fill(undefined), [...'abcd']), ['none', 'none', undefined, undefined]]
])('the points of the later half by %s have their symbols, and the line stays whole', (_, chart, symbols) => {
  const [line] = lineOptions(chart, 'left', [0.5, 1]).series as { data: { symbol?: string }[] }[]
  expect(line!.data.map(({ symbol }) => symbol)).toEqual(symbols)
})
