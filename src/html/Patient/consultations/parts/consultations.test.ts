import { expect, test } from 'vitest'
import type { Consultation } from '@/script/rows/patientLists'
import { countConsultations, isDone, rowsToList, timeTaken } from './consultations'

const now = new Date(2026, 2, 5, 12)
const ago = (minutes: number) => `/Date(${now.getTime() - minutes * 60_000}+0800)/`

test.each<[string, Consultation, string]>([
  ['urgent and open', { JiZhenBZ: '1', ShenQingSJ: ago(125) }, '2小时5分'],
  [
    'urgent and done',
    { JiZhenBZ: 1, HuiZhenZT: '5', ShenQingSJ: ago(125), HUIZHENWCSJ: ago(118) },
    '0小时7分'
  ],
  ['asked for by a clock that is ahead', { JiZhenBZ: '1', ShenQingSJ: ago(-2) }, '0小时0分'],
  ['ordinary and open', { JiZhenBZ: '0', ShenQingSJ: ago(30 * 60) }, '2天'],
  ['ordinary and done', { HuiZhenZT: 5, ShenQingSJ: ago(5000), HUIZHENWCSJ: ago(4900) }, '1天'],
  ['done at no known time', { HuiZhenZT: 5, ShenQingSJ: ago(60), HUIZHENWCSJ: null }, ''],
  ['urgent without a request time', { JiZhenBZ: '1' }, ''],
  ['ordinary without a request time', {}, '0天']
])('time taken: %s', (_, row, text) => expect(timeTaken(row, now)).toBe(text))

test('discharged patients are not listed; a named consultant means done only in the variant of hospital 0009', () => {
  const noTime = { HuiZhenSJ: '/Date(-2209017600000+0800)/' }
  const rows = [
    { HuiZhenYSXM: '林知远' },
    { HuiZhenSJ: ago(1) },
    { HuiZhenYSXM: '' },
    noTime,
    { ChuYuanBZ: 1 }
  ]
  expect(rowsToList(rows, true).map(isDone)).toEqual([true, true, false, false])
  expect(rowsToList(rows, false).map(isDone)).toEqual([false, false, false, false])
})

test('departments are counted in the order of their first row', () => {
  const { keshis, ...all } = countConsultations([
    { KeShiID: 9, KeShiMC: '骨科', HuiZhenZT: 5, ShiFouCS: '1' },
    { KeShiID: '2', KeShiMC: '儿科', HuiZhenZT: 1 },
    { KeShiID: '9', KeShiMC: '骨科' }
  ])
  expect(all).toEqual({ total: 3, huizhen: 1, nohuizhen: 2, over: 1 })
  expect(keshis).toMatchObject([
    { KeshiMC: '骨科', length: 2, huiZhengRS: 1, weiHuiZhenRS: 1, chaoShiRS: 1 },
    { KeshiMC: '儿科', length: 1, huiZhengRS: 0, weiHuiZhenRS: 1, chaoShiRS: 0 }
  ])
})
