import { expect, test } from 'vitest'
import type { PrescriptionRecord } from '@/script/rows/visit'
import { grouped, withGroupNumbers } from '../../parts/prescription'
import { changed } from './changes'
import { checkRequest } from './checkRequest'
import {
  answered,
  checkSave,
  doubts,
  getOldChooseJson,
  keypadRules,
  makeYaoPin,
  noParent,
  type DrugAnswer,
  type DrugChoiceRecord
} from './drugChoice'

const refusal = (rules: [boolean, string][]) => rules.find(([broken]) => broken)?.[1]
const line = {
  YaoPinID: '1',
  YaoPinJGID: '91',
  YiCiJL: '5',
  YiCiJLDW: 'mg',
  GeiYaoFSID: '1',
  PinCiID: 'qd',
  YongYaoTS: '7',
  ShuLiang: 2,
  YongYaoSM: '嚼服',
  ZhuSheCS: 3,
  YiShengJZMXID: 'X1',
  ShunXuHao: 1
}
const old = getOldChooseJson(line, [])
const others = [{ ShunXuHao: 2 }, { ShunXuHao: '3' }]
const western = { ChuFangLX: '1', YiShengJZMXList: others }

test.each([
  ['DanCiYL', '1..5', '“1..5”不是有效的数字'],
  ['ShuLiang', '.', '“.”不是有效的数字'],
  ['tieshu', '1.2.3', '“1.2.3”不是有效的数字'],
  ['TianShu', '100', '天数不能大于99'],
  ['TianShu', '99', undefined],
  ['DanCiYL', '', undefined]
])('%s typed as "%s"', (name, mess, text) => {
  expect(refusal(keypadRules({ name, mess } as DrugAnswer))).toBe(text)
})

test.each([
  [{ 名称规格: undefined }, '药品不能为空'],
  [{ 单次用量: { YiCiJL: '0' } }, '剂量不能为空或0'],
  [{ 单次用量: { YiCiJL: '1-2' } }, '剂量不是有效的数字'],
  [{ 给药方式: {} }, '用法不能为空'],
  [{ 频率: {} }, '频率不能为空'],
  [{ 数量: '' }, '数量不能为空'],
  [{ 天数: '' }, undefined]
])('a line with %o', (change, text) => {
  expect(refusal(checkSave({ ...old, ...change }))).toBe(text)
})

test('a changed line keeps what no row shows, and is numbered by its kind', () => {
  const drug = makeYaoPin(western, old, line)
  const herb = makeYaoPin({ ...western, ChuFangLX: '4' }, old, line)
  expect(drug).toMatchObject({ ...line, ChuFangZH: '91', ShunXuHao: 4, ZuoFeiBZ: 0 })
  expect(herb).toMatchObject({ ...line, ChuFangZH: '', ShunXuHao: 3 })
  expect([drug, herb].map(one => Object.keys(one).length)).toEqual([41, 39])
})

test('another drug inherits nothing, though it has no usage of its own', () => {
  const templated = answered(old, {
    name: 'YongFa',
    mess: { DanCiJL: 9, GeiYaoFSID: '2', PinCiID: 'bid', ShiYongTS: 28 }
  })
  const replaced = answered(
    { ...templated, 父医嘱: line },
    { name: 'yaopingName', mess: { YaoPinID: '2', YaoPinJGID: '92' } }
  )
  const kept = Object.entries(makeYaoPin(western, replaced, line)).filter(
    ([, value]) => value && value !== '0'
  )
  expect(Object.fromEntries(kept)).toEqual({
    YaoPinID: '2',
    YaoPinJGID: '92',
    ChuFangZH: '92',
    YiShengJZMXID: 'X1',
    ShunXuHao: 4
  })
})

function withLine(prescription: PrescriptionRecord, choice: DrugChoiceRecord): PrescriptionRecord {
  const mess = makeYaoPin(prescription, choice)
  const next = changed(prescription, { name: 'addYaoPin', mess, doType: '新增', childIndex: '' })
  return { ...next, YiShengJZMXList: grouped(next.YiShengJZMXList) }
}
const chosen = (id: number) => ({ 名称规格: { YaoPinID: id, YaoPinJGID: id } })
const savedGroups = (prescription: PrescriptionRecord) =>
  withGroupNumbers(prescription).YiShengJZMXList.map(one => `${one.ChuFangZH}:${one.YaoPinID}`)

test('two infusions with one solvent stay two', () => {
  const bags = [chosen(7), chosen(7)].reduce(withLine, { ChuFangLX: 1, YiShengJZMXList: [] })
  const additives = bags.YiShengJZMXList.map((父医嘱, at) => ({ ...chosen(20 + at), 父医嘱 }))
  expect(savedGroups(additives.reduce(withLine, bags))).toEqual(['1:7', '1:20', '2:7', '2:21'])
})

test.each([
  ['a drug whose price id is the number of a group stands alone', 1, ['1:8', '2:1']],
  ['a herb joins the others', 4, ['1:8', '1:1']]
])('after a save, %s', (_, ChuFangLX, groups) => {
  const saved = { ChuFangLX, YiShengJZMXList: [{ YaoPinID: 8, ChuFangZH: 1 }] }
  expect(savedGroups(withLine(saved, chosen(1)))).toEqual(groups)
})

test('another unit and a lost parent are pointed out', () => {
  expect(doubts(old)).toEqual({ unit: '', route: '' })
  expect(doubts(answered(old, { name: 'DanCiYL', mess: '20', dw: '片' })).unit).toContain('由mg改为片')
  expect(doubts(getOldChooseJson({ FuYiZID: 3, GeiYaoFSMC: '副药' }, [])).route).toContain('没有父医嘱')
})

test('a parent gives frequency and days; "无" takes only the days, which a template refills', () => {
  const linked = answered(old, { name: 'FuYiZ', mess: { PinCiID: 'bid', YongYaoTS: 3 } })
  expect(linked).toMatchObject({ 给药方式: { YingWenMC: '99' }, 频率: { YingWenMC: 'bid' }, 天数: 3 })
  const unlinked = answered({ ...linked, 常用用法: { ShiYongTS: 5 } }, { name: 'FuYiZ', mess: noParent })
  expect(unlinked).toMatchObject({ 父医嘱: undefined, 给药方式: { YingWenMC: '99' }, 天数: 5 })
})

test.each([
  ['addYaoPin', { ShunXuHao: 9 }, [9, '3']],
  ['addYaoPin', { ShunXuHao: 9, GeiYaoFSMC: '副药' }, ['3', 9]],
  ['deleteYaoPin', {}, ['3']]
] as const)('%s of %o for the first line', (name, mess, order) => {
  const { YiShengJZMXList } = changed(western, { name, mess, doType: '修改', childIndex: 0 })
  expect(YiShengJZMXList.map(one => one.ShunXuHao)).toEqual(order)
})

test('the check gets the other lines with their doses, and the new drug by its package', () => {
  const drug = { BaoZhuangLiang: 28, BaoZhuangDW: '盒', ZuiXiaoDW: '片' }
  expect(checkRequest({ YiShengJZMXList: [line] }, drug, { KeShiID: null, BingRenID: 7 })).toMatchObject({
    ChuFangLB: '0',
    KeShiID: '',
    MsgCode10: '0',
    OldChuFangMXList: [{ DanCiJL: '5', DanCiJLDW: 'mg', YongFa: '1', TianShu: '7', ZhuSheTS: 3 }],
    DangQianCFMX: { DanCiJL: 28, DanCiJLDW: '盒', DanWei: '片', YongFa: '0', PinCi: '' }
  })
})
