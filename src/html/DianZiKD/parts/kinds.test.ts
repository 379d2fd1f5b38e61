import { expect, test } from 'vitest'
import { fieldsAsValues } from '@/script/testing'
import { beds, orders, registrations, type Kind } from './kinds'

/** A cancellation sends the `own` fields of a row as they are, and fills the `renamed` ones from other fields. */
const cases: [string, Kind<any>, own: string[], renamed: object][] = [
  [
    'a registration',
    registrations,
    ['QUHAOMM', 'KESHIMC', 'YISHENGXM', 'GUAHAOXH', 'JIUZHENKH', 'JIUZHENSJD'],
    { JIGOUDM: '', XINGMING: 'BINGRENXM', BingRenID: 'JiuZhenKH' }
  ],
  [
    'an order',
    orders,
    ['SHENQINGDANID', 'ZhuYuanBZ', 'JiuZhenYSID', 'BiaoZhi'],
    { BingRenID: 'JiuZhenKH', BingRenXM: 'XingMing' }
  ],
  [
    'a bed',
    beds,
    ['BingRenID', 'JiuZhenKH', 'XingMing', 'RuYuanKSMC', 'RuYuanBQMC', 'YuYueZYSJ'],
    { YuYueBRID: 'BingRenID' }
  ]
]

test.each(cases)('%s is cancelled by its own values', (_, { cancelParams }, own, renamed) => {
  const row = fieldsAsValues(...own, ...Object.values(renamed))
  expect(cancelParams(row)).toEqual({ ...fieldsAsValues(...own), ...renamed, ZhiGongGH: '' })
})
