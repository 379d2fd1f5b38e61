import { expect, test } from 'vitest'
import { toPrescriptions } from './prescriptions'

test('a bracket joins neighbours of one group, never those of two prescriptions', () => {
  const idPairs = [
    [1, 1],
    [1, '1'],
    ['1', 1],
    [1, 2],
    [2, 2],
    [3, null],
    [3, '']
  ]
  const groupedPrescriptions = toPrescriptions(idPairs.map(([ChuFangID, ZuHao]) => ({ ChuFangID, ZuHao })))
  expect(groupedPrescriptions.map(({ lines }) => lines.map(({ bracketPart }) => bracketPart))).toEqual([
    ['top', 'middle', 'bottom', undefined],
    [undefined],
    ['top', 'bottom']
  ])
})

test('herbs are counted in doses and have no bracket', () => {
  const drug = {
    ZuHao: 1,
    JiLiang: 10,
    JiLiangDW: 'g',
    GeiYaoFS: '口服',
    ShiYongPC: 'bid',
    YongYaoTS: 3,
    TieShu: 7
  }
  const herb = { ...drug, ChuFangID: 1, ChuFangLXID: 4 }
  const [herbalPrescription, otherPrescription] = toPrescriptions([herb, herb, { ...drug, ChuFangID: 2 }])
  expect(herbalPrescription.lines[0]).toMatchObject({ usage: '每次10g/7贴', bracketPart: undefined })
  expect(otherPrescription.lines[0].usage).toBe('每次10g/口服/bid/3')
})

test('no figure can be misread as ten or a hundred times as much', () => {
  const drug = {
    ChuFangID: 1,
    JiLiang: '.125',
    JiLiangDW: 'mg',
    ShuLiang: '1.0',
    BaoZhuangDW: '盒',
    YongYaoTS: '7.0'
  }
  const [{ lines }] = toPrescriptions([drug])
  expect(lines[0]).toMatchObject({ amount: '1盒', usage: '每次0.125mg/7' })
})
