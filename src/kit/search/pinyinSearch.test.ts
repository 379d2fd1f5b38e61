import { expect, test } from 'vitest'
import { findMatchingRows } from './pinyinSearch'

const codes = ['GMXBY', null, 'gm', 'LXXGM', 654, 'GM']

test.each([
  ['g m', ['gm', 'GM', 'GMXBY', 'LXXGM']],
  ['65', [654]],
  ['null', []],
  [' ', codes]
])('"%s" finds %o', (typedText, foundCodes) => {
  const rows = codes.map(PinYinMa => ({ PinYinMa }))
  expect(findMatchingRows(rows, typedText).map(row => row.PinYinMa)).toEqual(foundCodes)
})
