import { expect, test } from 'vitest'
import type { LabItem, OrdersSectionRecord } from '@/script/rows/ordering'
import { nextStepPageName, optionsAfterTap } from './exams/steps'
import { feeText, totalFeeText, totalLabFeeText } from './fees'
import { itemsWithMarks, withCategoryPosition } from './labs/marks'
import { cardsOf, applyOrderChange, withoutItem, withSums, type OrderChange } from './record'

test.each([
  [
    [
      [12.5, 2],
      ['12.5', '1']
    ],
    '37.50'
  ],
  [
    [
      [0.1, 3],
      [0.2, 1]
    ],
    '0.50'
  ],
  [[[1.005, 1]], '1.01'],
  [
    [
      ['8.345', 1],
      [null, 2],
      [5, ''],
      ['面议', 1]
    ],
    '8.35'
  ],
  [[], '0.00']
])('prices and quantities %j come to %s', (rows, sum) => {
  expect(totalFeeText(rows.map(([DanJia, ShuLiang]) => ({ DanJia, ShuLiang })))).toBe(sum)
})

test('a lab item counts once, and a fee row shows cents', () => {
  expect(totalLabFeeText([{ DanJia: 12.5, ShuLiang: 3 }, { DanJia: '3' }])).toBe('15.50')
  expect(feeText({ DanJia: '12.5', ShuLiang: '2.0' })).toBe('¥12.50*2')
})

const addLabs = (record: OrdersSectionRecord, ...JianYanXMList: LabItem[]) =>
  applyOrderChange(
    record,
    { name: 'addJianYan', mess: { JianYanXMList, JianYanFY: totalLabFeeText(JianYanXMList) } },
    0
  )

test('the options of chosen items become fields of the order', () => {
  const serum = { YangBenLX: '2', YangBenLXMC: '血清' }
  const urine = { YangBenLX: '4', YangBenLXMC: '尿液' }
  const labs = addLabs(
    {},
    { ...serum, style: { zifei: 1, jizhen: '1', yangben: urine } },
    { ...serum, style: { yangben: {} } }
  )
  const ZhiLiaoXMList = [
    { ShuLiang: '', ZiFuBL: '0' },
    { ShuLiang: 2, style: { zifei: '1' } }
  ]
  expect(
    applyOrderChange(labs, { name: 'addZhiLiao', mess: { ZhiLiaoXMList, ZhiLiaoFY: '25.00' } }, 0)
  ).toMatchObject({
    JianYanDList: [
      {
        JianYanList: [
          { ...urine, ShuLiang: '1', ZiFuBL: '0', ShiFouJZ: '1' },
          { ...serum, ZiFuBL: '1', ShiFouJZ: '0' }
        ]
      }
    ],
    ZhiLiaoDList: [
      {
        ZhiLiaoFY: '25.00',
        ZhiLiaoList: [
          { ShuLiang: '1', ZiFuBL: '1' },
          { ShuLiang: 2, ZiFuBL: '0' }
        ]
      }
    ]
  })
})

test('lab orders are never merged, stay when emptied, and the one opened last is deleted', () => {
  const record = addLabs(addLabs({ JianYanDList: null }, { DanJia: 3 }), { DanJia: 3 }, { DanJia: 12.5 })
  const sumsOf = (changedRecord: OrdersSectionRecord) => cardsOf(changedRecord).map(card => card.totalFee)
  const [first, second] = cardsOf(record)
  expect(sumsOf(withoutItem(record, first, 0))).toEqual(['0.00', '15.50'])
  expect(sumsOf(withoutItem(record, second, 0))).toEqual(['3.00', '12.50'])
  expect(sumsOf(applyOrderChange(record, { name: 'deleteJianYan', mess: first.order }, 1))).toEqual(['3.00'])
  for (const change of [{ name: 'other', mess: {} }, { name: 'deleteJianYan' }])
    expect(applyOrderChange(record, change as OrderChange, 0)).toBe(record)
})

test('deleting the last exam removes its fees', () => {
  const record = withSums({
    JianChaD: { JianChaList: [{}], JianChaFYMXRList: [{ DanJia: 240, ShuLiang: 1 }] }
  })
  expect(withoutItem(record, cardsOf(record)[0], 0).JianChaD).toEqual({
    JianChaList: [],
    JianChaFYMXRList: [],
    JianChaFY: '0.00'
  })
})

test('a loaded record gets its sums anew, and the note of its first exam', () => {
  const JianChaList = [{ BingShiSM: '一' }, { BingShiSM: '二' }]
  const record = withSums({
    JianChaD: { JianChaList, JianChaFY: '1', JianChaFYMXRList: [{ DanJia: '17', ShuLiang: 2 }] },
    JianYanDList: [{ JianYanList: null, JianYanFY: '9' }],
    ZhiLiaoDList: [{ ZhiLiaoList: [{ DanJia: 10, ShuLiang: '2.0' }] }]
  })
  expect(cardsOf(record).map(card => card.totalFee)).toEqual(['34.00', '0.00', '20.00'])
  expect(record.ZhiLiaoDList).toMatchObject([{ ZhiLiaoList: [{ ShuLiang: '2' }] }])
  expect(record.JianChaD).toMatchObject({ BingShiSM: '一' })
  const unlisted = { JianChaList, JianChaFYMXRList: '' as const, JianChaFY: '200.50' }
  expect(withSums({ JianChaD: unlisted }).JianChaD).toMatchObject({ JianChaFY: '200.50' })
})

test.each([
  [{ ShiFouMJ: '0', ShiFouDBW: '1' }, undefined, 'ydzj_E_JianChaXM'],
  [{ ShiFouMJ: 1, ShiFouDBW: 1, ShiFouYFX: 1 }, undefined, 'ydzj_E_JianChaDBW'],
  [{ ShiFouMJ: 1, ShiFouDBW: 1, ShiFouYFX: 1 }, 'parts', 'ydzj_E_JianChaFX'],
  [{ ShiFouMJ: 1, ShiFouDBW: 1, ShiFouYFX: 1 }, 'directions', 'ydzj_E_JianChaXMQR'],
  [{ ShiFouMJ: '1', ShiFouDBW: '1' }, 'parts', 'ydzj_E_JianChaXMQR'],
  [{ ShiFouMJ: '1', ShiFouYZW: '1' }, undefined, 'ydzj_E_JianChaFX'],
  [{ ShiFouMJ: '1' }, undefined, 'ydzj_E_JianChaXMQR']
] as const)('%j after %s leads to %s', (item, done, step) => {
  expect(nextStepPageName(item, done)).toBe(step)
})

test('a tap on a single choice clears all other marks, a tap on any other toggles its own', () => {
  const options = [{ ShiFouDX: 1, ischoosed: '1' }, { ShiFouDX: null }, { ShiFouDX: 0 }]
  const marks = options.map(one =>
    optionsAfterTap(options, one)
      .map(option => option.ischoosed)
      .join('')
  )
  expect(marks).toEqual(['000', '110', '001'])
})

test('of what the search has chosen only packages are marked, and only in the first category', () => {
  const items = [
    { YiLiaoXH: 1, TaoCanYLXH: '0' },
    { YiLiaoXH: 2, TaoCanYLXH: '7' }
  ]
  const category = { FenLeiMXList: items }
  const chosen = items.map(item => withCategoryPosition({ ...item, isChoose: '1' }, category))
  const marks = [0, 1].map(index => itemsWithMarks(category, index, chosen).map(item => !!item.isChoose))
  expect(marks).toEqual([
    [false, true],
    [false, false]
  ])
})
