import { expect, test } from 'vitest'
import { volumeChart } from './volume'

test.each([
  [3, 300],
  [8, 500]
])('%i communities make a chart %i high', (length, height) => {
  const entries = (RenCi: string | null) => Array.from({ length }, () => ({ SheQuMC: '槐荫', RenCi }))
  const chart = volumeChart({
    YuYueGHList: entries('1,012人次'),
    YuYueJCList: entries(null),
    YuYueZYList: null,
    YuYueFYList: entries('3')
  })
  expect(chart.height).toBe(height)
  expect(chart.series.map(({ values }) => values[0])).toEqual([1012, 0, undefined, 3])
})
