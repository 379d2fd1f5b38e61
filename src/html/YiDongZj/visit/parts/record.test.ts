import { expect, test } from 'vitest'
import type { Diagnosis } from '@/script/rows/visit'
import { fieldsAsValues } from '@/script/testing'
import { applyChange } from '../../diagnoses/parts/entries'
import { withDiseases } from '../../parts/diagnoses'
import { fieldTitles } from './compare'
import {
  bundleOf,
  parseDraft,
  finishRulesFor,
  recordLookupKeyFor,
  joinPatentDrugIds,
  recordOf,
  toSendable
} from './record'
import { findAllergyHistoryToCheck, findMarriageHistoryToCheck } from '../../visitNotes/parts/subjective'
import { signedContentOf } from './signedContent'
import { describeAllergyConflict, toRepeatRecord, copySection } from './takeOver'

const targetVisit = { JieZhenUID: 'now', KaiDanYSID: 'me' }
const emptyRecord = recordOf({})

test.each([
  [true, '0', 77, 'MZ77'],
  [undefined, 2, '77', 'MZ77'],
  [undefined, '4', '77', 'GH1'],
  [true, '2', null, 'GH1'],
  [undefined, '2', 0, 'GH1']
] as const)(
  'First %s, state %s, earlier visit %s is looked up by %s',
  (First, DangQianZT, FuZhenYJZID, lookupKey) => {
    expect(
      recordLookupKeyFor({ JieZhenUID: '', First, JieZhenJson: { DangQianZT, FuZhenYJZID, GuaHaoID: 'GH1' } })
    ).toBe(lookupKey)
  }
)

test('a copy belongs to the open visit and is not charged', () => {
  const oldFields = { JieZhenUID: 'old', ShouFeiSB: '1' }
  const earlierVisit = {
    yiShengJZS: { JieZhenUID: 'old', YiShengJZSID: 'S0', JiuZhenID: 'old', ZhuSu: '咳嗽' },
    yiShengJZMList: [
      {
        ...oldFields,
        ChuFangID: 5,
        ChuFangRQ: '2020-01-01',
        KaiDanYSID: 'other',
        YiShengJZMXList: [{ ShenQingID: 3, YaoPinID: 8 }]
      }
    ],
    yiShengJZE: { JianYanDList: [{ JianYanList: [{ ...oldFields, YiLiaoMC: '血常规' }] }] }
  }
  const copiedFields = { JieZhenUID: 'now', ShouFeiSB: '0' }
  expect(copySection('S', { JieZhenUID: 'own' }, earlierVisit, targetVisit)).toEqual({
    ID: null,
    JieZhenUID: 'own',
    YiShengJZSID: null,
    JiuZhenID: '',
    ZhuSu: '咳嗽'
  })
  expect(copySection('M', earlierVisit.yiShengJZMList, earlierVisit, targetVisit)).toMatchObject([
    earlierVisit.yiShengJZMList[0],
    {
      ...copiedFields,
      ChuFangID: '',
      ChuFangRQ: null,
      KaiDanYSID: 'me',
      YiShengJZMXList: [{ ShenQingID: '', YaoPinID: 8, notes: { isUnchecked: true } }]
    }
  ])
  expect(copySection('E', {}, earlierVisit, targetVisit)).toMatchObject({
    JianYanDList: [{ JianYanList: [copiedFields] }]
  })
  expect(copySection('A', emptyRecord.A, earlierVisit, targetVisit)).toEqual(emptyRecord.A)
  expect(copySection('P', { ChuLiYJ: '休息' }, earlierVisit, targetVisit)).toEqual(emptyRecord.P)
  const [flu, asthma] = ['流感', '哮喘'].map(ZhenDuanMC => ({ ZhenDuanID: ZhenDuanMC, ZhenDuanMC }))
  const copyDiagnoses = (currentDiagnoses: Diagnosis[]) =>
    copySection('A', currentDiagnoses, { yiShengJZAList: [flu] }, targetVisit)
  expect([copyDiagnoses(emptyRecord.A), copyDiagnoses([asthma])]).toEqual([[flu], [asthma, flu]])
})

test.each([
  ['头孢类抗生素', '无', '头孢类抗生素'],
  ['头孢类抗生素', '青霉素、头孢类抗生素', '头孢类抗生素、青霉素'],
  ['否认青霉素过敏', '青霉素', '否认青霉素过敏、青霉素'],
  ['青霉素（皮疹）', '海鲜，青霉素', '青霉素（皮疹）、海鲜'],
  ['无', '青霉素', '青霉素'],
  ['', '青霉素', '青霉素'],
  ['无', '', '无'],
  ['否认药物过敏史', '青霉素', '青霉素'],
  ['青霉素过敏', '否认药物、食物过敏史', '青霉素过敏'],
  ['无', '否认药物及食物过敏史。', '无']
])(
  'of the allergies %j today and %j earlier a copy makes %j',
  (currentAllergies, GuoMinShi, expectedAllergies) => {
    const earlierVisit = { yiShengJZS: { GuoMinShi, TiWen: '36.5', ShouSuoYa: 140, TuPianDZ: 'old.jpg' } }
    const S = copySection(
      'S',
      { GuoMinShi: currentAllergies, TiWen: '39.2', TuPianDZ: 'new.jpg' },
      earlierVisit,
      targetVisit
    )
    expect(S).toMatchObject({
      GuoMinShi: expectedAllergies,
      TiWen: '39.2',
      ShouSuoYa: null,
      TuPianDZ: 'new.jpg'
    })
    expect(copySection('S', { GuoMinShi: currentAllergies }, earlierVisit, targetVisit)).toMatchObject({
      TiWen: '36.5',
      ShouSuoYa: 140
    })
  }
)

test('a copy keeps the present text where the earlier visit has none, and copies no hidden syndrome', () => {
  const earlierVisit = {
    yiShengJZS: { JiWangShi: null, JiaZuShi: '无' },
    yiShengJZO: { TiZheng: '咽红', XianBingShi: '', ZhengXing: '风寒束表证' }
  }
  expect(
    copySection('S', { JiWangShi: '胃炎', JiaZuShi: '糖尿病' }, earlierVisit, targetVisit)
  ).toMatchObject({
    JiWangShi: '胃炎',
    JiaZuShi: '无'
  })
  expect(copySection('O', { XianBingShi: '发热', TiZheng: '' }, earlierVisit, targetVisit)).toMatchObject({
    XianBingShi: '发热',
    TiZheng: '咽红',
    ZhengXing: null
  })
})

test.each([
  [{ HunYuShi: null }, '2', '1'],
  [{ HunYuShi: '', NanHai: '0', NvHai: '0' }, '2', '1'],
  [{ HunYuShi: '离异、已生育', NanHai: 1, NvHai: 0 }, 1, 0]
])(
  'with 2 sons and a daughter, a copy of %j results in %s and %s, and copies no hidden pulse',
  (earlierSubjective, NanHai, NvHai) => {
    const currentSubjective = { HunYuShi: '已婚、已生育', NanHai: '2', NvHai: '1', XinLv: '70' }
    const S = copySection(
      'S',
      currentSubjective,
      { yiShengJZS: { ...earlierSubjective, MaiBo: '118' } },
      targetVisit
    )
    expect(S).toMatchObject({
      HunYuShi: earlierSubjective.HunYuShi || currentSubjective.HunYuShi,
      NanHai,
      NvHai,
      XinLv: '70'
    })
    expect(S.MaiBo).toBeUndefined()
  }
)

test('a pregnancy stays after a copy, and is pointed out if the record of a repeat visit lacks it', () => {
  const yiShengJZS = { HunYuShi: '已婚、已生育', NanHai: '1', NvHai: '0' }
  const currentSubjective = { HunYuShi: '已婚、怀孕期' }
  expect(copySection('S', currentSubjective, { yiShengJZS }, targetVisit)).toMatchObject({
    ...currentSubjective,
    NanHai: '1'
  })
  expect(
    findMarriageHistoryToCheck(
      currentSubjective,
      toRepeatRecord({ yiShengJZS }, targetVisit, currentSubjective).S
    )
  ).toBe('已婚、怀孕期')
  expect(findMarriageHistoryToCheck({ HunYuShi: '哺乳期' }, yiShengJZS)).toBe('哺乳期')
  expect(findMarriageHistoryToCheck({ HunYuShi: '已婚、未怀孕' }, yiShengJZS)).toBe('')
})

test.each([
  [{ TiWen: 38.9 }, { TiWen: 38.9, ShouSuoYa: null }],
  [{ TiWen: null }, { TiWen: '36.4', ShouSuoYa: '180' }],
  [
    { TiWen: 0, XinLv: 0 },
    { TiWen: '36.4', ShouSuoYa: '180', XinLv: null }
  ],
  [
    { TiWen: 38.9, XinLv: 0 },
    { TiWen: 38.9, ShouSuoYa: null, XinLv: null }
  ]
])('a repeat visit of somebody who has measured %j begins with %j', (measuredSigns, expectedSigns) => {
  const earlierVisit = { yiShengJZS: { ZhuSu: '续方', TiWen: '36.4', ShouSuoYa: '180', XinLv: '0' } }
  expect(toRepeatRecord(earlierVisit, targetVisit, measuredSigns).S).toMatchObject({
    ZhuSu: '续方',
    JieZhenUID: null,
    ...expectedSigns
  })
})

test('a vital sign of 0 counts as not measured if the service sends it, but not if the doctor has typed it', () => {
  const yiShengJZS = { TiWen: 36.5, XinLv: 0, ShouSuoYa: '0', ShuZhangYa: null }
  expect(recordOf({ yiShengJZS }).S).toEqual({ TiWen: 36.5, XinLv: null, ShouSuoYa: null, ShuZhangYa: null })
  const [appointment, typedSigns] = [{ YuYueJLUID: 1 }, { TiWen: '35', XinLv: '0' }]
  const draft = JSON.stringify(bundleOf(appointment, { ...emptyRecord, S: typedSigns }))
  expect(parseDraft(appointment, draft)?.phoneRecord.S).toEqual(typedSigns)
  expect(copySection('S', typedSigns, { yiShengJZS }, targetVisit)).toMatchObject(typedSigns)
})

test('void entries and prescriptions without a card are not copied, and copies count as new', () => {
  const warfarin = { YaoPinID: 1, YaoPinJG: 30, ShuLiang: 1, ZuoFeiBZ: '1', YiShengZT: '3' }
  const aspirin = { ...warfarin, YaoPinID: 2, YaoPinJG: 5, ZuoFeiBZ: 0 }
  const prescription = (...YiShengJZMXList: object[]) => ({
    ChuFangLX: 1,
    ChuFangJE: '35.00',
    YiShengJZMXList
  })
  const earlierVisit = {
    yiShengJZAList: [{ ZhenDuanMC: '房颤', ZuoFeiBZ: 1 }, { ZhenDuanMC: '冠心病' }],
    yiShengJZMList: [
      prescription(warfarin, aspirin),
      prescription(warfarin),
      { ...prescription(aspirin), ZuoFeiBZ: '1' },
      { ...prescription(aspirin), ChuFangLX: '5' }
    ]
  }
  const { A, M } = toRepeatRecord(earlierVisit, targetVisit)
  expect(A).toEqual([{ ZhenDuanMC: '冠心病' }])
  expect(M).toMatchObject([{ ChuFangJE: '5.00', YiShengJZMXList: [{ YaoPinID: 2, YiShengZT: '0' }] }])
  expect(M[0].YiShengJZMXList).toHaveLength(1)
  expect(toSendable({ ...emptyRecord, M }).M[0].YiShengJZMXList[0]).not.toHaveProperty('notes')
  expect(
    joinPatentDrugIds({ ...emptyRecord, M: [{ ...prescription(warfarin, aspirin), ChuFangLX: 2 }] })
  ).toBe('^2^')
})

test('a repeat visit orders no exam or lab again that was paid for; the others are priced anew', () => {
  const [paidItem, unpaidItem] = ['1', '0'].map(ShouFeiSB => ({ ShouFeiSB, DanJia: 20, ShuLiang: 1 }))
  const labs = { JianYanDList: [{ JianYanList: [paidItem] }, { JianYanList: [paidItem, unpaidItem] }] }
  const toRepeatOrders = (...JianChaList: object[]) =>
    toRepeatRecord({ yiShengJZE: { JianChaD: { JianChaList, JianChaFY: '40' }, ...labs } }, targetVisit).E
  expect(toRepeatOrders(paidItem)).toMatchObject({
    JianChaD: { JianChaList: [] },
    JianYanDList: [{ JianYanList: [unpaidItem], JianYanFY: '20.00' }]
  })
  expect(toRepeatOrders(paidItem, unpaidItem).JianChaD).toMatchObject({
    JianChaList: [unpaidItem],
    isOutdated: true
  })
  expect(toRepeatOrders(unpaidItem).JianChaD).not.toHaveProperty('isOutdated')
})

test('an earlier visit still opens if its empty sections are sent as empty texts', () => {
  const emptyText = '' as unknown as null
  const earlierVisit = {
    yiShengJZO: emptyText,
    yiShengJZAList: emptyText,
    yiShengJZMList: emptyText,
    yiShengJZE: emptyText
  }
  expect(toRepeatRecord(earlierVisit, targetVisit)).toMatchObject({
    O: emptyRecord.O,
    A: [],
    M: [],
    E: emptyRecord.E
  })
})

test('a drug that was given with a voided one is copied on its own, not into an equal bag', () => {
  const infusion = { YaoPinID: 1, YaoPinJGID: 7 }
  const potassium = { YaoPinID: 2, YaoPinJGID: 8, FuYiZID: 7, GeiYaoFSMC: '副药' }
  const lines = [{ ...infusion, ZuoFeiBZ: 1 }, potassium, infusion].map((line, index) => ({
    ...line,
    ChuFangZH: index < 2 ? 1 : 2
  }))
  const { M } = toRepeatRecord({ yiShengJZMList: [{ ChuFangLX: 1, YiShengJZMXList: lines }] }, targetVisit)
  expect(bundleOf({}, { ...emptyRecord, M }).YiShengJZMList[0].YiShengJZMXList).toMatchObject([
    { YaoPinID: 2, FuYiZID: '', ChuFangZH: 1 },
    { YaoPinID: 1, ChuFangZH: 2 }
  ])
})

test('a draft opens only for its own appointment and patient', () => {
  const phoneRecord = { ...emptyRecord, P: { ChuLiYJ: '休息' } }
  const draftTextOf = (appointment: object) => JSON.stringify(bundleOf(appointment, phoneRecord))
  const ownAppointment = { YuYueJLUID: 1, JiuZhenKH: 'A' }
  expect(parseDraft(ownAppointment, draftTextOf(ownAppointment))).toEqual({ phoneRecord })
  expect(parseDraft({ ...ownAppointment, JiuZhenKH: 'B' }, draftTextOf(ownAppointment))).toBeUndefined()
  expect(parseDraft({}, draftTextOf({}))).toBeUndefined()
  expect(parseDraft(ownAppointment, '{"YuYue')).toBeUndefined()
  // A draft of an earlier version of the app.
  const olderDraft = {
    ...bundleOf(ownAppointment, phoneRecord),
    changed: ['P'],
    before: emptyRecord,
    known: phoneRecord
  }
  const unwritten = expect.arrayContaining(['ChuLiYJ', 'M'])
  expect(parseDraft(ownAppointment, JSON.stringify(olderDraft))).toEqual({
    phoneRecord,
    before: phoneRecord,
    unwritten
  })
})

test.each([
  [[], {}, '请输入诊断'],
  [[{ ZhenDuanID: 0 }, { ZhenDuanSM: '发热' }, { ZhenDuanSM: '咳嗽' }], {}, '请输入诊断'],
  [[{ ZhenDuanID: 1 }, {}], { ZhongYaoTS: '0.00', YaoPinTSFFMC: '水煎服' }, '草药处方贴数不能为空'],
  [[{ ZhenDuanID: 1 }], { ZhongYaoTS: 7 }, '草药方用法不能为空'],
  [[{ ZhenDuanID: 1 }], { ZuoFeiBZ: 1 }, undefined],
  [[{ ZhenDuanID: 1, ZuoFeiBZ: '1' }, {}], {}, '请输入诊断']
])('diagnoses %o with herbs %o', (A, herbFields, expectedText) => {
  const rules = finishRulesFor({
    ...emptyRecord,
    A,
    M: [{ ChuFangLX: 4, YiShengJZMXList: [], ...herbFields }]
  })
  expect(rules.find(([broken]) => broken)?.[1]).toBe(expectedText)
})

test('whatever is written in S, O and P is signed', () => {
  const writtenFields = fieldsAsValues(...Object.keys(fieldTitles))
  const signedContent = signedContentOf(
    bundleOf({}, { ...emptyRecord, S: writtenFields, O: writtenFields, P: writtenFields })
  )
  const signedFields = {
    ...signedContent.YiShengJZSList[0],
    ...signedContent.YiShengJZOList[0],
    ...signedContent.YiShengJZPList[0]
  }
  expect(signedFields).toMatchObject(writtenFields)
})

test('the signed text leaves out what the record lacks and keeps its nulls', () => {
  const bundle = bundleOf({ JinE: null, OpenID: 'x', BingRenXM: '田' }, emptyRecord)
  expect(JSON.stringify(signedContentOf(bundle).YuYueJL)).toBe('{"BingRenXM":"田","JinE":null}')
})

test('a blank diagnosis is not sent, unless it has a note', () => {
  const A = [...emptyRecord.A, { ZhenDuanSM: '待查' }, { ZhenDuanID: 7 }]
  expect(toSendable({ ...emptyRecord, A }).A).toEqual(A.slice(1))
})

test('proposed diseases replace the placeholder and come once for each code', () => {
  const [firstDisease, secondDisease] = ['A1', 'A2'].map(ICD => ({ ZhenDuanID: 5, ICD }))
  expect(
    withDiseases(emptyRecord.A, [firstDisease, secondDisease, firstDisease]).map(entry => entry.ICD10)
  ).toEqual(['A1', 'A2'])
  const voidedDiagnosis = { ZhenDuanID: 5, ICD10: 'A1', ZuoFeiBZ: '1' }
  expect(withDiseases([voidedDiagnosis, ...emptyRecord.A], [firstDisease])).toMatchObject([
    voidedDiagnosis,
    { ICD10: 'A1', zhenzheng: '' }
  ])
})

test.each([
  [
    [2, 0, 1],
    ['c0', 'a1', 'b2']
  ],
  [[], ['a9', 'b9', 'c9']]
])('diagnoses in the order %o', (mess, expectedTexts) => {
  const list = [...'abc'].map(ZhenDuanMC => ({ ZhenDuanMC, ShunXuHao: '9' }))
  const sortedDiagnoses = applyChange(list, 0, { name: 'zhenduanSX', mess })
  expect(sortedDiagnoses.map(entry => `${entry.ZhenDuanMC}${entry.ShunXuHao}`)).toEqual(expectedTexts)
})

test('a diagnosis that replaces another one keeps neither its syndrome nor its code', () => {
  const list = [{ ZhenDuanMC: '喉痹', ICD10: 'A1', ICD: 'A1', zhenzheng: '风热证', ZhenDuanLX: '2' }]
  const mess = { ZhenDuanID: 7, ZhenDuanMC: '高血压', ICD: 'I10', ZhongXiYBZ: 0 }
  expect(applyChange(list, 0, { name: 'zhenduanMC', mess })).toEqual([
    { ZhenDuanID: 7, ZhenDuanMC: '高血压', ICD10: 'I10', ZhongXiYBZ: 0, ZhenDuanLX: '2' }
  ])
  const favouriteChange = { name: 'zhenduanMC', mess: { ZhenDuanID: 8, ZhongXiYBZ: null } } as const
  expect(applyChange([{ ZhongXiYBZ: '1' }], 0, favouriteChange)).toMatchObject([
    { ZhenDuanID: 8, ZhongXiYBZ: '1' }
  ])
})

test.each([
  ['青霉素', '否认青霉素过敏', '青霉素'],
  ['青霉素、海鲜', '海鲜、青霉素（皮疹）', ''],
  ['青霉素过敏', '青霉素', ''],
  ['头孢过敏', '头孢克肟过敏', '头孢过敏'],
  ['过敏', '青霉素', '过敏'],
  ['不明药物过敏', '无', '不明药物过敏'],
  ['没有', null, ''],
  ['无', null, '']
])(
  'a reported allergy %j, with %j in the record, shows the warning %j',
  (GuoMinShi, knownAllergies, expectedWarning) => {
    expect(findAllergyHistoryToCheck({ GuoMinShi }, { GuoMinShi: knownAllergies })).toBe(expectedWarning)
  }
)

test.each([
  ['无', '否认药物及食物过敏史。', false],
  ['无药物过敏', '青霉素', true],
  ['否认青霉素过敏', '无', true],
  ['否认食物药物过敏史', '无明显过敏史', false],
  ['不详', '药物过敏史：无', false],
  ['不详', '头孢', true],
  ['青霉素', '青霉素过敏', false],
  ['磺胺类药物、头孢类抗生素', '头孢，对磺胺过敏', false],
  ['头孢', '头孢克肟', true],
  ['青霉素', '青霉素、磺胺', true],
  ['青霉素', '青霉素（休克）', true]
])('allergies %j today and %j earlier differ: %j', (currentAllergies, earlierAllergies, isDifferent) =>
  expect(!!describeAllergyConflict({ GuoMinShi: currentAllergies }, { GuoMinShi: earlierAllergies })).toBe(
    isDifferent
  )
)
