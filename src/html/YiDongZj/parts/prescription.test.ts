import { expect, test } from 'vitest'
import type { PrescriptionItem } from '@/script/rows/visit'
import { amountOf, grouped, withGroupNumbers } from './prescription'

const drugs = (lines: PrescriptionItem[]) => lines.map((line, at) => ({ YaoPinID: at, ...line }))
const inGroups = (...groups: PrescriptionItem['ChuFangZH'][]) =>
  drugs(groups.map(ChuFangZH => ({ ChuFangZH })))

test.each([
  [inGroups(7, '', '7', 9, undefined), '02314', '13000'],
  [inGroups('', '', ''), '012', '123'],
  [inGroups(5, 5).map(line => ({ ...line, YaoPinID: 1 })), '11', '00']
])('lines come group by group, marked with their places', (lines, order, places) => {
  expect(
    grouped(lines)
      .map(line => line.YaoPinID)
      .join('')
  ).toBe(order)
  expect(
    grouped(lines)
      .map(line => line.MWeiZhi)
      .join('')
  ).toBe(places)
})

test.each([
  [drugs([...'0123013'].map(MWeiZhi => ({ MWeiZhi }))), [1, 2, 2, 2, 3, 4, 4]],
  [inGroups(4, 8, 8), [1, 2, 2]]
])('groups are counted for the save, also of lines without marks', (YiShengJZMXList, numbers) => {
  const before = structuredClone(YiShengJZMXList)
  expect(withGroupNumbers({ YiShengJZMXList }).YiShengJZMXList.map(line => line.ChuFangZH)).toEqual(numbers)
  expect(YiShengJZMXList).toEqual(before)
})

const tiny = { YaoPinJG: 0.004, ShuLiang: '1' }
const herb = { YaoPinJG: 0.5, YiCiJL: '10', YiCiJLDW: '克', BaoZhuangDW: '克', BaoZhuangLiang: 1 }

test.each([
  [{ ChuFangLX: '1' }, [tiny, tiny], '0.00'],
  [{ ChuFangLX: 2 }, [{ YaoPinJG: '6.6', ShuLiang: 4 }, { YaoPinJG: 3 }], '26.40'],
  [{ ChuFangLX: '1' }, [{ YaoPinJG: 1.005, ShuLiang: 1 }], '1.01'],
  [{ ChuFangLX: '1' }, [], 0],
  [{ ChuFangLX: '4', ZhongYaoTS: '7' }, [{ ...herb, YaoPinJG: 0.045, YiCiJL: 15 }], '4.73'],
  [{ ChuFangLX: '4', ZhongYaoTS: '3' }, [herb, { ...herb, BaoZhuangLiang: 0 }], '15.00'],
  [{ ChuFangLX: '4', ZhongYaoTS: '3' }, [{ ...herb, BaoZhuangDW: '包', BaoZhuangLiang: 5 }], '3.00'],
  [{ ChuFangLX: '4', ZhongYaoTS: '', ChuFangJE: '8.00' }, [herb], '8.00']
])('the amount of %o', (prescription, YiShengJZMXList, amount) => {
  expect(amountOf({ ...prescription, YiShengJZMXList })).toBe(amount)
})
