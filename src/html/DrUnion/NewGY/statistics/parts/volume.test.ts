import { expect, test } from 'vitest'
import { toVolumeChart } from './volume'

test.each([
  [3, 300],
  [8, 500]
])('%i communities make a chart %i high', (length, height) => {
  const createEntries = (RenCi: string | null) => Array.from({ length }, () => ({ SheQuMC: '槐荫', RenCi }))
  const chart = toVolumeChart({
    YuYueGHList: createEntries('1,012人次'),
    YuYueJCList: createEntries(null),
    YuYueZYList: null,
    YuYueFYList: createEntries('3')
  })
  expect(chart.height).toBe(height)
  expect(chart.series.map(({ values }) => values[0])).toEqual([1012, 0, undefined, 3])
})
