import { expect, test } from 'vitest'
import { toBusinessTiles } from './businessTiles'

const biTilesJson = JSON.stringify([
  {},
  { Data: { GongNengMC: '近一个月入出院情况', Url: 'https://bi.invalid/a' } }
])

test.each([
  [biTilesJson, undefined, ['科室概况']],
  [
    biTilesJson,
    [
      { 模块ID: 'C02', 权限标志: '1' },
      { 模块ID: 'C03', 权限标志: '2' }
    ],
    ['科室概况']
  ],
  [biTilesJson, [{ 模块ID: 'C02', 权限标志: 2 }], ['科室概况', '月出入院情况']],
  ['<html>', [{ 模块ID: 'C02', 权限标志: 2 }], ['科室概况']]
])('BI pages show only with the right to them: %#', (answer, rights, titles) => {
  expect(toBusinessTiles(answer, rights).map(({ title }) => title)).toEqual(titles)
})
