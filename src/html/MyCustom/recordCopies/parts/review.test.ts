import { expect, test } from 'vitest'
import type { CopyApplication } from '@/script/rows/recordCopies'
import { markMissingTotal, reviewRulesOf, totalTextOf, verdictFieldsOf } from './review'

const passedRecord = { ShenHeZT: '1' }
const failedRecord = { ShenHeZT: '2', ShenHeSBYY: '照片不清晰' }

test.each<[object, string | object]>([
  [{ ShiJiJE: '100' }, { ShenQingZT: 4, TuiKuanJE: 0 }],
  [
    { YaJin: 10.3, ShiJiJE: '10.1' },
    { ShenQingZT: 4, TuiKuanJE: 0.2 }
  ],
  [{ ShiJiJE: '0' }, { ShenQingZT: 4, TuiKuanJE: 100 }],
  [{ ShiJiJE: 0 }, '请输入总计金额！'],
  [{ ShiJiJE: null }, '请输入总计金额！'],
  [{ ShiJiJE: '100.01' }, '总计金额不能超过押金！'],
  [{ ShiJiJE: '-1' }, '请输入正确的总计金额！'],
  [{ ShiJiJE: '1e1' }, '请输入正确的总计金额！'],
  [{ ShiJiJE: '9.999' }, '请输入正确的总计金额！'],
  [{ ShiJiJE: '20', HuoQuFS: '1' }, '请输入快递公司！'],
  [{ ShiJiJE: '20', HuoQuFS: 1, KuaiDiGS: 'EMS' }, '请输入运单号！'],
  [{ ZhuYuanBLDYMX: [failedRecord, { ShenHeZT: 0 }] }, '请审批每一份病历记录！'],
  [{ ZhuYuanBLDYMX: [{ ...failedRecord, ShenHeSBYY: '  ' }] }, '请输入不通过病历记录的原因！'],
  [{ ZhuYuanBLDYMX: [passedRecord, failedRecord], HuoQuFS: 1 }, { ShenQingZT: -1 }]
])('the review %j ends in %j', (enteredFields, outcome) => {
  const application = {
    YaJin: 100,
    HuoQuFS: 2,
    ZhuYuanBLDYMX: [passedRecord],
    ...enteredFields
  } as CopyApplication
  expect(
    reviewRulesOf(application).find(([isBroken]) => isBroken)?.[1] ?? verdictFieldsOf(application)
  ).toEqual(outcome)
})

test('a total of 0 before the review counts as missing, in whatever form the service sends it', () => {
  const totalAt = (ShenQingZT: number, ShiJiJE: unknown) =>
    totalTextOf(markMissingTotal({ ShenQingZT, ShiJiJE } as CopyApplication))
  expect([0, '0', '0.00', null, '20.5'].map(total => totalAt(2, total))).toEqual(['', '', '', '', '20.5'])
  expect(totalAt(4, '0.00')).toBe('0.00')
})
