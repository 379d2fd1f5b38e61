import { expect, test } from 'vitest'
import { groupedLinesOf } from './drugGroups'
import { decoctionFlagOf, scaleQuantity, toPlainNumber, totalPriceOf } from './prescription'

test.each([
  ['.5', '0.5'],
  ['05.', '5'],
  ['1.50', '1.5'],
  ['.1250 ', '0.125'],
  ['007.0', '7'],
  ['100', '100'],
  ['00', '0'],
  ['', ''],
  ['1..5', '1..5'],
  [0.125, 0.125],
  [null, null]
])('%j is written as %j', (value, text) => {
  expect(toPlainNumber(value)).toBe(text)
  const [line] = groupedLinesOf({ YiShengJZMXList: [{ YiCiJL: value, ShuLiang: value, YongYaoTS: value }] })
  expect([line.YiCiJL, line.ShuLiang, line.YongYaoTS]).toEqual([text, text, text])
})

test.each([
  ['210', '7', '14', '420'],
  [10.5, 3, '5', '17.5'],
  ['210', 7, '7', '210'],
  ['', '7', '14', ''],
  ['210', '', '14', ''],
  ['210', '7', '', '']
])('a quantity of %j for %j becomes, for %j, %j', (quantity, from, to, result) => {
  expect(scaleQuantity(quantity, from, to)).toBe(result)
})

test.each([
  [{ DaiJianBZ: 0, DaiJianTS: 0 }, '0'],
  [{ DaiJianBZ: '1', DaiJianTS: '' }, '1'],
  [{ DaiJianTS: '7' }, '1'],
  [{ DaiJianBZ: '', DaiJianTS: null }, '']
])('decoction of %o', (prescription, expectedFlag) => {
  expect(decoctionFlagOf({ ...prescription, YiShengJZMXList: [] })).toBe(expectedFlag)
})

const cheapDrug = { YaoPinJG: 0.004, ShuLiang: '1' }
const herb = { YaoPinJG: 0.5, YiCiJL: '10', YiCiJLDW: '克', BaoZhuangDW: '克', BaoZhuangLiang: 5 }

test.each([
  [{ ChuFangLX: '1' }, [cheapDrug, cheapDrug], '0.00'],
  [{ ChuFangLX: 2 }, [{ YaoPinJG: '6.6', ShuLiang: 4 }, { YaoPinJG: 3 }], '26.40'],
  [{ ChuFangLX: '1' }, [{ YaoPinJG: 1.005, ShuLiang: 1 }], '1.01'],
  [{ ChuFangLX: '1' }, [{ YaoPinJG: 3, ShuLiang: 1, ZuoFeiBZ: 1 }], 0],
  [{ ChuFangLX: '1' }, [], 0],
  [{ ChuFangLX: '4', ZhongYaoTS: '7' }, [{ ...herb, YaoPinJG: 0.045, YiCiJL: 15 }], '4.73'],
  [{ ChuFangLX: '4', ZhongYaoTS: '3' }, [herb, { ...herb, BaoZhuangLiang: 0 }], '15.00'],
  [{ ChuFangLX: '4', ZhongYaoTS: '3' }, [{ ...herb, BaoZhuangDW: '包' }], '3.00'],
  [{ ChuFangLX: '4', ZhongYaoTS: '', ChuFangJE: '8.00' }, [herb], '8.00']
])('the amount of %o', (prescription, YiShengJZMXList, amount) => {
  expect(totalPriceOf({ ...prescription, YiShengJZMXList })).toBe(amount)
})
