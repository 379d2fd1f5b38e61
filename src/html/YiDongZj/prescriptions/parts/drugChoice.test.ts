import { expect, test } from 'vitest'
import type { PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import { fieldsAsValues } from '@/script/testing'
import { groupedLinesOf, tidyPrescription, withGroupNumbers } from '../../parts/drugGroups'
import { applyChange } from './changes'
import { createCheckRequest, lineWithUsualDose } from './checkRequest'
import {
  applyAnswer,
  checkSave,
  doseRulesOf,
  doseUnitsOf,
  withPlainNumber,
  keypadRulesOf,
  noParentRow,
  type DrugAnswer,
  type DrugChoiceRecord
} from './drugChoice'
import { warningsOf, getOldChooseJson, makeYaoPin } from './drugLine'

const refusalOf = (rules: [boolean, string][]) => rules.find(([isBroken]) => isBroken)?.[1]
const line = {
  ...fieldsAsValues<PrescriptionItem>('BaoZhuangLiang', 'TiJi', 'TiJiDW', 'ZhongLiang', 'ZhongLiangDW'),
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
const previousChoice = getOldChooseJson(line)
const otherLines = [{ ShunXuHao: 2 }, { ShunXuHao: '3' }]
const westernPrescription = { ChuFangLX: '1', YiShengJZMXList: otherLines }

test.each([
  ['DanCiYL', '1..5', '“1..5”不是有效的数字'],
  ['ShuLiang', '.', '“.”不是有效的数字'],
  ['tieshu', '1.2.3', '“1.2.3”不是有效的数字'],
  ['TianShu', '100', '天数不能大于99'],
  ['TianShu', '99', undefined],
  ['DanCiYL', '', undefined]
])('%s typed as "%s"', (name, mess, text) => {
  expect(refusalOf(keypadRulesOf({ name, mess } as DrugAnswer))).toBe(text)
})

test.each([
  [{ 名称规格: undefined }, '药品不能为空'],
  [{ 单次用量: { YiCiJL: '0' } }, '剂量不能为空或0'],
  [{ 单次用量: { YiCiJL: '1-2' } }, '剂量不是有效的数字'],
  [{ 单次用量: { YiCiJL: '5', YiCiJLDW: '' } }, '剂量单位不能为空'],
  [{ 给药方式: {} }, '用法不能为空'],
  [{ 频率: {} }, '频率不能为空'],
  [{ 数量: '' }, '数量不能为空'],
  [{ 数量: '0' }, '数量不能为0'],
  [{ 天数: '' }, undefined]
])('a line with %o', (change, text) => {
  expect(refusalOf(checkSave({ ...previousChoice, ...change }))).toBe(text)
})

test.each([
  [{ GeiYaoFSID: 0, GeiYaoFS: null, PinCiID: 'qd' }, '用法不能为空'],
  [{ GeiYaoFSID: 0, GeiYaoFS: '口服', PinCiID: '0' }, '频率不能为空'],
  [{ GeiYaoFSID: 1, PinCiID: 0, PinCi: '每日一次' }, '数量不能为空']
])('a drug whose usual usage is %o', (usualUsage, text) => {
  expect(refusalOf(checkSave(choose({ DanCiJL: 1, JiLiangDW: '片', ...usualUsage })))).toBe(text)
})

test('a herb may lack a unit only when it has none', () => {
  const choice = { 单次用量: { YiCiJL: '5' } }
  expect(refusalOf(doseRulesOf({ ...choice, 名称规格: {} }, true))).toBeUndefined()
  expect(refusalOf(doseRulesOf({ ...choice, 名称规格: { BaoZhuangDW: ' ' } }, true))).toBeUndefined()
  expect(refusalOf(doseRulesOf({ ...choice, 名称规格: { BaoZhuangDW: '克' } }, true))).toBe(
    '剂量单位不能为空'
  )
})

test('a changed line keeps its other fields; drugs and herbs are numbered differently', () => {
  const drug = makeYaoPin(westernPrescription, previousChoice, line)
  const herb = makeYaoPin({ ...westernPrescription, ChuFangLX: '4' }, previousChoice, line)
  expect(drug).toMatchObject({ ...line, ChuFangZH: '91', ShunXuHao: 4, ZuoFeiBZ: 0 })
  expect(herb).toMatchObject({ ...line, ChuFangZH: '', ShunXuHao: 3 })
  expect([drug, herb].map(item => Object.keys(item).length)).toEqual([41, 39])
})

test('another drug inherits nothing, even if it has no usage of its own', () => {
  const choiceFromTemplate = applyAnswer(previousChoice, {
    name: 'YongFa',
    mess: { DanCiJL: 9, GeiYaoFSID: '2', PinCiID: 'bid', ShiYongTS: 28 }
  })
  const choiceOfOtherDrug = applyAnswer(choiceFromTemplate, {
    name: 'yaopingName',
    mess: { YaoPinID: '2', YaoPinJGID: '92' }
  })
  const filledFields = Object.entries(makeYaoPin(westernPrescription, choiceOfOtherDrug, line)).filter(
    ([, value]) => value && value !== '0'
  )
  expect(Object.fromEntries(filledFields)).toEqual({
    YaoPinID: '2',
    YaoPinJGID: '92',
    ChuFangZH: '92',
    YiShengJZMXID: 'X1',
    ShunXuHao: 4
  })
})

function withLine(prescription: PrescriptionRecord, choice: DrugChoiceRecord): PrescriptionRecord {
  const mess = makeYaoPin(prescription, choice)
  const newPrescription = applyChange(prescription, {
    name: 'addYaoPin',
    mess,
    doType: '新增',
    childIndex: ''
  })
  return { ...newPrescription, YiShengJZMXList: groupedLinesOf(newPrescription) }
}
const choiceOfDrug = (id: number) => ({ 名称规格: { YaoPinID: id, YaoPinJGID: id } })
const savedGroupsOf = (prescription: PrescriptionRecord) =>
  withGroupNumbers(prescription).YiShengJZMXList.map(item => `${item.ChuFangZH}:${item.YaoPinID}`)

test('two infusions with the same solvent stay separate', () => {
  const infusionPrescription = [choiceOfDrug(7), choiceOfDrug(7)].reduce(withLine, {
    ChuFangLX: 1,
    YiShengJZMXList: []
  })
  const additives = infusionPrescription.YiShengJZMXList.map((父医嘱, index) => ({
    ...choiceOfDrug(20 + index),
    父医嘱
  }))
  expect(savedGroupsOf(additives.reduce(withLine, infusionPrescription))).toEqual([
    '1:7',
    '1:20',
    '2:7',
    '2:21'
  ])
})

test.each([
  ['a drug whose price id is the number of a group stands alone', 1, ['1:8', '2:1']],
  ['a herb joins the others', 4, ['1:8', '1:1']]
])('after a save, %s', (_, ChuFangLX, groups) => {
  const savedPrescription = { ChuFangLX, YiShengJZMXList: [{ YaoPinID: 8, ChuFangZH: 1 }] }
  expect(savedGroupsOf(withLine(savedPrescription, choiceOfDrug(1)))).toEqual(groups)
})

const levothyroxine = {
  JiLiangDW: 'μg',
  ZuiXiaoDW: '片',
  BaoZhuangDW: '瓶',
  ZhongLiangDW: 'mg',
  DanCiJL: '.5'
}
const choose = (mess: object, ...answers: DrugAnswer[]) =>
  [{ name: 'yaopingName', mess } as DrugAnswer, ...answers].reduce(applyAnswer, {})
const doseAnswer = (mess: string, dw: string) => withPlainNumber({ name: 'DanCiYL', mess, dw })
const templateAnswer = (JiLiangDW: string): DrugAnswer => ({
  name: 'YongFa',
  mess: { DanCiJL: 1, JiLiangDW }
})

test.each([
  ['as usual', [], '0.5μg', 'μg 片 瓶 mg', ''],
  ['half a tablet', [doseAnswer('.5', '片')], '0.5片', '片 μg 瓶 mg', '由μg改为片'],
  ['another dose, the same unit', [doseAnswer('60.', 'μg')], '60μg', 'μg 片 瓶 mg', ''],
  ['a template by the tablet', [templateAnswer('片')], '1片', '片 μg 瓶 mg', ''],
  ['a template in a unit that the drug lacks', [templateAnswer('g')], '1g', 'g μg 片 mg', '由μg改为g'],
  ['its correction', [templateAnswer('g'), doseAnswer('1', 'μg')], '1μg', 'μg 片 瓶 mg', '']
])('a dose %s', (_, answers, text, units, warning) => {
  const choice = choose(levothyroxine, ...answers)
  const builtLine = makeYaoPin(westernPrescription, choice)
  expect(`${builtLine.YiCiJL}${builtLine.YiCiJLDW}`).toBe(text)
  expect(doseUnitsOf(choice, false).join(' ')).toBe(units)
  expect(warningsOf(builtLine).unit).toContain(warning)
  expect(!!warningsOf(builtLine).unit).toBe(!!warning)
  const rebuiltLine = makeYaoPin(westernPrescription, getOldChooseJson(builtLine), builtLine)
  expect(rebuiltLine.notes).toEqual(builtLine.notes)
})

test('a drug with more units than there are keys can be dosed by weight', () => {
  const penicillin = { JiLiangDW: '万U', ZuiXiaoDW: '支', BaoZhuangDW: '盒', TiJiDW: 'ml', ZhongLiangDW: 'g' }
  expect(doseUnitsOf(choose(penicillin), false)).toEqual(['万U', '支', 'ml', 'g'])
  expect(doseUnitsOf(choose(penicillin, doseAnswer('1', '盒')), false)[0]).toBe('盒')
})

const infusion = { YaoPinJGID: '7', ChuFangZH: '5', PinCiID: 'bid', YongYaoTS: 3, MWeiZhi: '1' }
const potassium = { YaoPinID: 'K', GeiYaoFSID: '3', GeiYaoFS: '静脉注射', PinCiID: 'qd', ShiYongTS: 1 }
const parentAnswer: DrugAnswer = { name: 'FuYiZ', mess: infusion }
const fieldsInInfusion = { GeiYaoFSMC: '副药', ChuFangZH: '5', FuYiZID: '7', PinCiID: 'bid', YongYaoTS: 3 }

test.each([
  ['joined to its bag', [parentAnswer], fieldsInInfusion],
  ['its drug chosen again', [parentAnswer, { name: 'yaopingName', mess: potassium }], fieldsInInfusion],
  [
    'after a template',
    [parentAnswer, { name: 'YongFa', mess: { ...potassium, ShiYongTS: 9 } }],
    fieldsInInfusion
  ],
  [
    'taken out',
    [parentAnswer, { name: 'FuYiZ', mess: noParentRow }],
    { GeiYaoFSMC: '副药', FuYiZID: '', PinCiID: 'bid', YongYaoTS: '' }
  ],
  [
    'taken out and chosen again',
    [parentAnswer, { name: 'FuYiZ', mess: noParentRow }, { name: 'yaopingName', mess: potassium }],
    { GeiYaoFSMC: '副药', FuYiZID: '', PinCiID: 'qd', YongYaoTS: 1 }
  ]
] as [string, DrugAnswer[], object][])('an additive %s', (_, answers, expected) => {
  expect(makeYaoPin(westernPrescription, choose(potassium, ...answers))).toMatchObject(expected)
})

test('a drug in a group made at the hospital keeps its usage when its dose changes', () => {
  const choice = applyAnswer(
    getOldChooseJson({ ...line, GeiYaoFSMC: '口服' }, infusion),
    doseAnswer('2', 'mg')
  )
  expect(makeYaoPin(westernPrescription, choice, line)).toMatchObject({
    YiCiJL: '2',
    GeiYaoFSID: '1',
    GeiYaoFSMC: '口服',
    PinCiID: 'qd',
    YongYaoTS: '7'
  })
})

test.each([
  [doseAnswer('2', 'mg'), 3],
  [{ name: 'TianShu', mess: '5' }, ''],
  [{ name: 'GeiYaoFS', mess: { YingWenMC: '2' } }, '']
] as [DrugAnswer, unknown][])('3 injections after %j: %j', (answer, ZhuSheCS) => {
  expect(makeYaoPin(westernPrescription, applyAnswer(previousChoice, answer), line)).toMatchObject({
    ZhuSheCS
  })
})

test('a dose without a unit is pointed out, unless the drug has none', () => {
  expect(warningsOf({ YiCiJL: 0.5, BaoZhuangDW: '盒' }).unit).toContain('没有单位')
  expect(warningsOf({ YiCiJL: 0.5 }).unit).toBe('')
  expect(warningsOf({ YiCiJL: '适量', BaoZhuangDW: '支' }).unit).toBe('')
})

test('a subsidiary drug without a parent and an outdated quantity are pointed out', () => {
  expect(warningsOf({ GeiYaoFSMC: '副药', MWeiZhi: '0' }).route).toContain('没有父医嘱')
  expect(warningsOf({ GeiYaoFSMC: '副药', MWeiZhi: '3' }).route).toBe('')
  const outdatedLine = makeYaoPin(westernPrescription, { ...previousChoice, isOutdated: true }, line)
  expect(warningsOf(outdatedLine).quantity).toContain('数量未按当前用法')
  expect(getOldChooseJson(outdatedLine)).toMatchObject({ isOutdated: true })
})

test('removing the parent clears the days, which a template fills again', () => {
  const choiceWithParent = { ...applyAnswer(previousChoice, parentAnswer), 常用用法: { ShiYongTS: '5.0' } }
  expect(applyAnswer(choiceWithParent, { name: 'FuYiZ', mess: noParentRow })).toMatchObject({
    父医嘱: undefined,
    天数: '5'
  })
})

test('a usage that the check has not seen is checked again', () => {
  const isUnchecked = (choice: DrugChoiceRecord) =>
    !!makeYaoPin(westernPrescription, choice).notes?.isUnchecked
  const additive = { ...potassium, DanCiJL: 5, JiLiangDW: 'ml' }
  expect(isUnchecked(choose(additive))).toBe(false)
  expect(isUnchecked(choose(additive, doseAnswer('2.5', 'ml')))).toBe(true)
  expect(isUnchecked(choose(additive, { name: 'TianShu', mess: '3' }))).toBe(true)
  expect(isUnchecked(choose(additive, doseAnswer('2.5', 'ml'), doseAnswer('5', 'ml')))).toBe(false)
})

test.each([
  ['30', '克', '210'],
  ['15', '克', '105'],
  ['15', '袋', '']
])('a herb of 30克 for 7 doses changed to %s%s', (mess, dw, ShuLiang) => {
  const herb = { YiCiJL: '30', YiCiJLDW: '克', ShuLiang: 210 }
  const choice = applyAnswer(getOldChooseJson(herb), doseAnswer(mess, dw))
  const builtLine = makeYaoPin({ ChuFangLX: 4, YiShengJZMXList: [] }, choice, herb)
  expect(String(builtLine.ShuLiang)).toBe(ShuLiang)
})

test.each([
  [
    '14',
    [
      { ShuLiang: '420', YongYaoTS: '14' },
      { ShuLiang: '', YongYaoTS: '' }
    ]
  ],
  [
    '5',
    [
      { ShuLiang: '150', YongYaoTS: '5' },
      { ShuLiang: '', YongYaoTS: '' }
    ]
  ],
  [
    '',
    [
      { ShuLiang: '', YongYaoTS: '' },
      { ShuLiang: '', YongYaoTS: '' }
    ]
  ]
])('7 herbal doses changed to "%s"', (贴数, herbs) => {
  const YiShengJZMXList = [{ ShuLiang: 210, YongYaoTS: '7' }, { ShuLiang: '' }]
  const prescription = { ChuFangLX: '4', ZhongYaoTS: 7, TieShu: '7', ZhongYaoYF: '外洗', YiShengJZMXList }
  const mess = { 贴数, 是否代煎: '0', 代煎贴数: '' }
  expect(applyChange(prescription, { name: 'caoyaoYF', mess })).toMatchObject({
    ZhongYaoTS: 贴数,
    TieShu: 贴数,
    ZhongYaoYF: '外洗',
    DaiJianBZ: '0',
    YiShengJZMXList: herbs
  })
})

test('new doses and usage reach all fields that repeat them, even if one says 7 and another 7.0', () => {
  const doses = { ZhongYaoTS: '7.0', TieShu: 7, DaiJianTS: '7.00' }
  const prescription = { ChuFangLX: 4, ...doses, YaoPinTSFFID: '1', TeShuFFID: 1, YiShengJZMXList: [] }
  const mess = { 贴数: '10', 是否代煎: '1', 代煎贴数: '7', 用法: { YingWenMC: '2' } }
  expect(applyChange(tidyPrescription(prescription), { name: 'caoyaoYF', mess })).toMatchObject({
    ZhongYaoTS: '10',
    TieShu: '10',
    DaiJianTS: '10',
    TeShuFFID: '2'
  })
})

test.each([
  ['addYaoPin', { ShunXuHao: 9 }, [9, '3']],
  ['addYaoPin', { ShunXuHao: 9, GeiYaoFSMC: '副药' }, ['3', 9]],
  ['deleteYaoPin', {}, ['3']]
] as const)('%s of %o for the first line', (name, mess, order) => {
  const { YiShengJZMXList } = applyChange(westernPrescription, { name, mess, doType: '修改', childIndex: 0 })
  expect(YiShengJZMXList.map(item => item.ShunXuHao)).toEqual(order)
})

test.each([
  ['1', 7, '7', '14', '14'],
  ['1', 1, '1', '14', '1'],
  ['1', 7, '1', '14', '1'],
  ['1', 5, '5', '3', '3'],
  ['1', 5, '5', '', '5'],
  ['1', '', '', '14', ''],
  ['0', 0, '', '14', '']
])(
  'decoction %s of %j doses, then "%s": for %s doses "%s"',
  (是否代煎, DaiJianTS, 代煎贴数, 贴数, expectedDoses) => {
    const prescription = { ChuFangLX: 4, ZhongYaoTS: 7, DaiJianTS, YiShengJZMXList: [] }
    const mess = { 贴数, 是否代煎, 代煎贴数 }
    const newPrescription = applyChange(prescription, { name: 'caoyaoYF', mess })
    expect(newPrescription).toMatchObject({ DaiJianBZ: 是否代煎, DaiJianTS: expectedDoses })
  }
)

test('the check gets the other drugs with their doses, and the new one with its usual dose', () => {
  const packFields = { BaoZhuangLiang: 28, BaoZhuangDW: '盒', ZuiXiaoDW: '片' }
  const prescription = { YiShengJZMXList: [line, { ...line, ZuoFeiBZ: 1 }] }
  const departmentAndPatientIds = { KeShiID: null, BingRenID: 7 }
  expect(
    createCheckRequest(prescription, lineWithUsualDose(packFields), departmentAndPatientIds)
  ).toMatchObject({
    ChuFangLB: '0',
    KeShiID: '',
    MsgCode10: '0',
    OldChuFangMXList: [{ DanCiJL: '5', DanCiJLDW: 'mg', YongFa: '1', TianShu: '7', ZhuSheTS: 3 }],
    DangQianCFMX: { DanCiJL: 28, DanCiJLDW: '盒', DanWei: '片', YongFa: '0', PinCi: '' }
  })
  const lineWithDose = lineWithUsualDose({ ...packFields, DanCiJL: 5, JiLiangDW: 'mg', ShiYongTS: 7 })
  expect(createCheckRequest(prescription, lineWithDose, departmentAndPatientIds)).toMatchObject({
    DangQianCFMX: { DanCiJL: 5, DanCiJLDW: 'mg', TianShu: 7 }
  })
})
