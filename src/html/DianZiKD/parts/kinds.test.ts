import { expect, test } from 'vitest'
import { fieldsAsValues } from '@/script/testing'
import { bedKind, orderKind, registrationKind, type BookingKind } from './kinds'

/** A cancellation sends the `own` fields of a row as they are, and fills the `renamed` ones from other fields. */
const cases: [string, BookingKind<any>, own: string[], renamed: object][] = [
  [
    'a registration',
    registrationKind,
    ['QUHAOMM', 'KESHIMC', 'YISHENGXM', 'GUAHAOXH', 'JIUZHENKH', 'JIUZHENSJD'],
    { JIGOUDM: '', XINGMING: 'BINGRENXM', BingRenID: 'JiuZhenKH' }
  ],
  [
    'an order',
    orderKind,
    ['SHENQINGDANID', 'ZhuYuanBZ', 'JiuZhenYSID', 'BiaoZhi'],
    { BingRenID: 'JiuZhenKH', BingRenXM: 'XingMing' }
  ],
  [
    'a bed',
    bedKind,
    ['BingRenID', 'JiuZhenKH', 'XingMing', 'RuYuanKSMC', 'RuYuanBQMC', 'YuYueZYSJ'],
    { YuYueBRID: 'BingRenID' }
  ]
]

test.each(cases)('%s is cancelled by its own values', (_, { toCancelParams }, own, renamed) => {
  const row = fieldsAsValues(...own, ...Object.values(renamed))
  expect(toCancelParams(row)).toEqual({ ...fieldsAsValues(...own), ...renamed, ZhiGongGH: '' })
})
