import { expect, test } from 'vitest'
import { ownNames } from '@/script/testing'
import { beds, orders, registrations, type Kind } from './kinds'

/** The fields of a row go out under their own names, but for those named here by where they come from. */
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
  const row = ownNames(...own, ...Object.values(renamed))
  expect(cancelParams(row)).toEqual({ ...ownNames(...own), ...renamed, ZhiGongGH: '' })
})
