import { expect, test } from 'vitest'
import { rangeTrend } from './labTrend'
import { readByRange } from './results'

const item = { JianYanZBID: '1', ZhongWenMC: '钾', CanKaoXX: '3.5', CanKaoSX: '10' }

test.each([
  ['12.5', 'H', 'high', 'H', true],
  ['12.5', null, 'high', '', true],
  [2.1, '↓', 'low', '↓', true],
  ['2.1', -1, 'low', '↓', true],
  ['5.6↑', '↑', '', '', true],
  ['弱阳性', '↑', 'positive', '', false],
  ['阴性', '', '', '', false],
  [null, null, '', '', false]
])('%s flagged %s is judged by its range alone', (JianYanJG, JieGuoBZ, finding, flag, hasTrend) => {
  expect(readByRange({ ...item, JianYanJG, JieGuoBZ })).toMatchObject({ finding, flag, hasTrend })
})

test.each([
  ['3.5', '5.5', '参考下限：3.5~参考上限：5.5', [3.5, 5.5]],
  ['', '5.5', '~参考上限：5.5', [0, 5.5]],
  [null, '<10', '~参考上限：<10', [0, 6]]
])('a trend between %s and %s', (CanKaoXX, CanKaoSX, subtitle, band) => {
  const rows = ['4', '6'].map(JianYanJG => ({
    ...item,
    CanKaoXX,
    CanKaoSX,
    JianYanJG,
    JianYanRQ: '2024-03-01'
  }))
  expect(rangeTrend(rows)).toMatchObject({ subtitle, band })
})
