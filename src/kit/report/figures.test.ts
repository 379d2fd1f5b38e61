import { expect, test } from 'vitest'
import { growthColumn } from './columns'
import { figureText, percentText, twoDecimalText } from './figures'

test.each([
  [0.1 + 0.2, '0.3'],
  ['0.30000000000000004', '0.3'],
  ['56.99999999999999%', '57%'],
  [0.3 - 0.1 - 0.2, '0'],
  ['12.50', '12.50'],
  [null, ''],
  ['NaN', ''],
  ['-Infinity', '']
])('the figure %s shows as "%s"', (value, text) => expect(figureText(value)).toBe(text))

test.each([
  [169.445, '169.45'],
  [-169.445, '-169.45'],
  [12_345_678_901.23, '12345678901.23'],
  [-0.004, '0.00']
])('%s with two decimals is "%s"', (value, text) => expect(twoDecimalText(value)).toBe(text))

test.each([
  [0.8567, '85.67%'],
  ['0.05', '5.00%'],
  [null, '0.00%'],
  ['无', '']
])('the fraction %s shows as "%s"', (value, text) => expect(percentText(value)).toBe(text))

test.each([
  [-5.2, '-5.2%', 'red'],
  ['0', '0%', 'blue'],
  ['3%', '3%', 'blue'],
  ['-5.2%', '-5.2%', 'red'],
  ['-1,234.5', '-1,234.5%', 'red'],
  ['-', '-', 'blue'],
  [null, '', 'blue']
])('the growth %s shows as "%s" in %s', (ZZL, text, colour) => {
  const column = growthColumn('增长率', 'ZZL')
  expect([column.textOf({ ZZL }), column.classOf!({ ZZL })]).toEqual([text, colour])
})
