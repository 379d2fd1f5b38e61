import { expect, test } from 'vitest'
import { checkXueYa, measurementsOf, recordedSignsOf, setHunYuS } from './summary'

test.each([
  ['1', '0', '已婚，已生育(1男)，顺产'],
  [2, 1, '已婚，已生育(2男1女)，顺产'],
  ['0', 0, '已婚，已生育(无)，顺产'],
  ['1', '', '已婚，已生育，顺产'],
  [null, '1', '已婚，已生育，顺产']
])('%s sons and %s daughters', (NanHai, NvHai, text) => {
  expect(setHunYuS({ HunYuShi: '已婚，已生育，顺产', NanHai, NvHai })).toBe(text)
})

test.each([
  ['120.6', 80, '120/80'],
  [135, null, '135/-'],
  ['', undefined, '']
])('blood pressure %s over %s', (ShouSuoYa, ShuZhangYa, text) => {
  expect(checkXueYa({ ShouSuoYa, ShuZhangYa })).toBe(text)
})

test('what was not measured has no unit', () => {
  const values = measurementsOf({ TiZhong: 0, HuXi: '', TiWen: 37.8, XinLv: null, ZhiMaiYang: '0.0' }).map(
    ([, value]) => value
  )
  expect(values.join('')).toBe('37.8℃')
})

test.each([
  [{ TiWen: '0', ShouSuoYa: 120, ShuZhangYa: '' }, '120/ 0℃'],
  [{ TiWen: null, ShouSuoYa: null }, '']
])("the signs in a visit's record are shown as they were typed: %j", (record, text) => {
  const values = recordedSignsOf(record).map(([, value]) => value)
  expect(values.filter(Boolean).join(' ')).toBe(text)
})
