import { expect, test } from 'vitest'
import { signChartsOf } from './charts'

const noon = Date.UTC(2024, 2, 5, 12) / 1000
const TiWenList = [
  { XShuZhi: noon, ShuZhi: '36.5' },
  { XShuZhi: noon + 7200, ShuZhi: '37' }
]

test('the larger pressure is the systolic one, each reading at its own time', () => {
  const XueYaList = ['120/80', '70/110', '135/', '90，60', '左下肢110/70'].map((ShuZhi, hours) => ({
    ShuZhi,
    XShuZhi: noon + hours * 3600
  }))
  const { lines, subtitle } = signChartsOf({ TiWenList, XueYaList }).XueYaList
  expect(lines.map(({ name, points }) => [name, ...points.map(({ value }) => value)])).toEqual([
    ['收缩压', 120, 110, 135, 90, undefined],
    ['舒张压', 80, 70, undefined, 60, 70]
  ])
  expect(lines[1].points[1].time).toBe((noon + 3600) * 1000)
  expect(subtitle).toBe('03-05 16 ~ 03-05 12')
})

test('only a pulse with the mark for it counts as fibrillation', () => {
  const MaiBoList = ['1', null, 0, '0'].map((XinLvBZ, hours) => ({
    XShuZhi: noon - 3600 * hours,
    ShuZhi: 88,
    XinLvBZ
  }))
  const { points } = signChartsOf({ TiWenList, MaiBoList }).TiWenList.lines[1]
  expect(points.map(({ name }) => name)).toEqual([undefined, undefined, undefined, '房颤'])
})

test('every sign with readings has a chart', () => {
  expect(Object.keys(signChartsOf({ TiWenList, XueTangList: [], XueYaList: null }))).toEqual([
    'TiWenList',
    'HuXiList'
  ])
  expect(Object.keys(signChartsOf({ XueYaList: TiWenList }))).toEqual(['XueYaList'])
  expect(signChartsOf()).toEqual({})
})
