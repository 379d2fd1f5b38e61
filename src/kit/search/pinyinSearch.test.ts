import { expect, test } from 'vitest'
import { findMatchingRows } from './pinyinSearch'

const rows = [
  { PinYinMa: 'GMXBY' },
  { PinYinMa: null },
  { PinYinMa: 'gm' },
  { PinYinMa: 'LXXGM' },
  { PinYinMa: 654 }
]

test.each([
  ['g m', {}, ['GMXBY', 'LXXGM']],
  ['gm', { limit: 1 }, ['GMXBY']],
  ['65', {}, [654]],
  ['null', {}, []],
  [' ', { limitWhenEmpty: 0 }, []],
  ['', { limit: 1 }, ['GMXBY', null, 'gm', 'LXXGM', 654]]
])('"%s" with %o finds %o', (typed, options, codes) => {
  expect(findMatchingRows(rows, typed, options).map(row => row.PinYinMa)).toEqual(codes)
})
