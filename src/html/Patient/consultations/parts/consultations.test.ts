import { expect, test } from 'vitest'
import type { ConsultationRow } from '@/script/rows/patientLists'
import { countConsultations, isDone, toListedRows, durationText } from './consultations'

const now = new Date(2026, 2, 5, 12)
const minutesAgo = (minutes: number) => `/Date(${now.getTime() - minutes * 60_000}+0800)/`

test.each<[string, ConsultationRow, string]>([
  ['urgent and open', { JiZhenBZ: '1', ShenQingSJ: minutesAgo(125) }, '2小时5分'],
  [
    'urgent and done',
    { JiZhenBZ: 1, HuiZhenZT: '5', ShenQingSJ: minutesAgo(125), HUIZHENWCSJ: minutesAgo(118) },
    '0小时7分'
  ],
  ['asked for by a clock that is ahead', { JiZhenBZ: '1', ShenQingSJ: minutesAgo(-2) }, '0小时0分'],
  ['ordinary and open', { JiZhenBZ: '0', ShenQingSJ: minutesAgo(30 * 60) }, '2天'],
  ['ordinary and done', { HuiZhenZT: 5, ShenQingSJ: minutesAgo(5000), HUIZHENWCSJ: minutesAgo(4900) }, '1天'],
  ['done at no known time', { HuiZhenZT: 5, ShenQingSJ: minutesAgo(60), HUIZHENWCSJ: null }, ''],
  ['urgent without a request time', { JiZhenBZ: '1' }, ''],
  ['ordinary without a request time', {}, '0天']
])('time taken: %s', (_, row, text) => expect(durationText(row, now)).toBe(text))

test('discharged patients are not listed; a named consultant means done only in the variant of hospital 0009', () => {
  const rowWithoutTime = { HuiZhenSJ: '/Date(-2209017600000+0800)/' }
  const rows = [
    { HuiZhenYSXM: '林知远' },
    { HuiZhenSJ: minutesAgo(1) },
    { HuiZhenYSXM: '' },
    rowWithoutTime,
    { ChuYuanBZ: 1 }
  ]
  expect(toListedRows(rows, true).map(isDone)).toEqual([true, true, false, false])
  expect(toListedRows(rows, false).map(isDone)).toEqual([false, false, false, false])
})

test('departments are counted in the order of their first row', () => {
  const { keshis, ...totals } = countConsultations([
    { KeShiID: 9, KeShiMC: '骨科', HuiZhenZT: 5, ShiFouCS: '1' },
    { KeShiID: '2', KeShiMC: '儿科', HuiZhenZT: 1 },
    { KeShiID: '9', KeShiMC: '骨科' }
  ])
  expect(totals).toEqual({ total: 3, huizhen: 1, nohuizhen: 2, over: 1 })
  expect(keshis).toMatchObject([
    { KeshiMC: '骨科', length: 2, huiZhengRS: 1, weiHuiZhenRS: 1, chaoShiRS: 1 },
    { KeshiMC: '儿科', length: 1, huiZhengRS: 0, weiHuiZhenRS: 1, chaoShiRS: 0 }
  ])
})
