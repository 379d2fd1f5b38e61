import { expect, test } from 'vitest'
import type { Diagnosis } from '@/script/rows/visit'
import { fieldsAsValues } from '@/script/testing'
import { changed } from '../../diagnoses/parts/entries'
import { withDiseases } from '../../parts/diagnoses'
import { titles } from './compare'
import { bundleOf, draftFor, finishRules, lookupKey, patentDrugIds, recordOf, sendable } from './record'
import { missedAllergy, missedPregnancy } from '../../visitNotes/parts/subjective'
import { signedContent } from './signedContent'
import { allergyConflict, continued, takenOver } from './takeOver'

const owner = { JieZhenUID: 'now', KaiDanYSID: 'me' }
const empty = recordOf({})

test.each([
  [true, '0', 77, 'MZ77'],
  [undefined, 2, '77', 'MZ77'],
  [undefined, '4', '77', 'GH1'],
  [true, '2', null, 'GH1'],
  [undefined, '2', 0, 'GH1']
] as const)(
  'First %s, state %s, earlier visit %s is looked up by %s',
  (First, DangQianZT, FuZhenYJZID, key) => {
    expect(
      lookupKey({ JieZhenUID: '', First, JieZhenJson: { DangQianZT, FuZhenYJZID, GuaHaoID: 'GH1' } })
    ).toBe(key)
  }
)

test('a copy belongs to the open visit and is not charged', () => {
  const old = { JieZhenUID: 'old', ShouFeiSB: '1' }
  const earlier = {
    yiShengJZS: { JieZhenUID: 'old', YiShengJZSID: 'S0', JiuZhenID: 'old', ZhuSu: '咳嗽' },
    yiShengJZMList: [
      {
        ...old,
        ChuFangID: 5,
        ChuFangRQ: '2020-01-01',
        KaiDanYSID: 'other',
        YiShengJZMXList: [{ ShenQingID: 3, YaoPinID: 8 }]
      }
    ],
    yiShengJZE: { JianYanDList: [{ JianYanList: [{ ...old, YiLiaoMC: '血常规' }] }] }
  }
  const now = { JieZhenUID: 'now', ShouFeiSB: '0' }
  expect(takenOver('S', { JieZhenUID: 'own' }, earlier, owner)).toEqual({
    ID: null,
    JieZhenUID: 'own',
    YiShengJZSID: null,
    JiuZhenID: '',
    ZhuSu: '咳嗽'
  })
  expect(takenOver('M', earlier.yiShengJZMList, earlier, owner)).toMatchObject([
    earlier.yiShengJZMList[0],
    {
      ...now,
      ChuFangID: '',
      ChuFangRQ: null,
      KaiDanYSID: 'me',
      YiShengJZMXList: [{ ShenQingID: '', YaoPinID: 8, notes: { isUnchecked: true } }]
    }
  ])
  expect(takenOver('E', {}, earlier, owner)).toMatchObject({ JianYanDList: [{ JianYanList: [now] }] })
  expect(takenOver('A', empty.A, earlier, owner)).toEqual(empty.A)
  expect(takenOver('P', { ChuLiYJ: '休息' }, earlier, owner)).toEqual(empty.P)
  const [flu, asthma] = ['流感', '哮喘'].map(ZhenDuanMC => ({ ZhenDuanID: ZhenDuanMC, ZhenDuanMC }))
  const copied = (own: Diagnosis[]) => takenOver('A', own, { yiShengJZAList: [flu] }, owner)
  expect([copied(empty.A), copied([asthma])]).toEqual([[flu], [asthma, flu]])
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
])('of the allergies %j today and %j earlier a copy makes %j', (today, GuoMinShi, kept) => {
  const earlier = { yiShengJZS: { GuoMinShi, TiWen: '36.5', ShouSuoYa: 140, TuPianDZ: 'old.jpg' } }
  const S = takenOver('S', { GuoMinShi: today, TiWen: '39.2', TuPianDZ: 'new.jpg' }, earlier, owner)
  expect(S).toMatchObject({ GuoMinShi: kept, TiWen: '39.2', ShouSuoYa: null, TuPianDZ: 'new.jpg' })
  expect(takenOver('S', { GuoMinShi: today }, earlier, owner)).toMatchObject({
    TiWen: '36.5',
    ShouSuoYa: 140
  })
})

test('a copy keeps the present text where the earlier visit has none, and copies no hidden syndrome', () => {
  const earlier = {
    yiShengJZS: { JiWangShi: null, JiaZuShi: '无' },
    yiShengJZO: { TiZheng: '咽红', XianBingShi: '', ZhengXing: '风寒束表证' }
  }
  expect(takenOver('S', { JiWangShi: '胃炎', JiaZuShi: '糖尿病' }, earlier, owner)).toMatchObject({
    JiWangShi: '胃炎',
    JiaZuShi: '无'
  })
  expect(takenOver('O', { XianBingShi: '发热', TiZheng: '' }, earlier, owner)).toMatchObject({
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
  (earlier, NanHai, NvHai) => {
    const today = { HunYuShi: '已婚、已生育', NanHai: '2', NvHai: '1', XinLv: '70' }
    const S = takenOver('S', today, { yiShengJZS: { ...earlier, MaiBo: '118' } }, owner)
    expect(S).toMatchObject({ HunYuShi: earlier.HunYuShi || today.HunYuShi, NanHai, NvHai, XinLv: '70' })
    expect(S.MaiBo).toBeUndefined()
  }
)

test('a pregnancy stays after a copy, and is pointed out if the record of a repeat consultation lacks it', () => {
  const yiShengJZS = { HunYuShi: '已婚、已生育', NanHai: '1', NvHai: '0' }
  const today = { HunYuShi: '已婚、怀孕期' }
  expect(takenOver('S', today, { yiShengJZS }, owner)).toMatchObject({ ...today, NanHai: '1' })
  expect(missedPregnancy(today, continued({ yiShengJZS }, owner, today).S)).toBe('已婚、怀孕期')
  expect(missedPregnancy({ HunYuShi: '哺乳期' }, yiShengJZS)).toBe('哺乳期')
  expect(missedPregnancy({ HunYuShi: '已婚、未怀孕' }, yiShengJZS)).toBe('')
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
])('a repeat consultation of somebody who has measured %j begins with %j', (measured, signs) => {
  const earlier = { yiShengJZS: { ZhuSu: '续方', TiWen: '36.4', ShouSuoYa: '180', XinLv: '0' } }
  expect(continued(earlier, owner, measured).S).toMatchObject({ ZhuSu: '续方', JieZhenUID: null, ...signs })
})

test('a vital sign of 0 counts as not measured if the service sends it, but not if the doctor has typed it', () => {
  const yiShengJZS = { TiWen: 36.5, XinLv: 0, ShouSuoYa: '0', ShuZhangYa: null }
  expect(recordOf({ yiShengJZS }).S).toEqual({ TiWen: 36.5, XinLv: null, ShouSuoYa: null, ShuZhangYa: null })
  const [appointment, typed] = [{ YuYueJLUID: 1 }, { TiWen: '35', XinLv: '0' }]
  const draft = JSON.stringify(bundleOf(appointment, { ...empty, S: typed }))
  expect(draftFor(appointment, draft)?.phone.S).toEqual(typed)
  expect(takenOver('S', typed, { yiShengJZS }, owner)).toMatchObject(typed)
})

test('void entries and prescriptions without a card are not copied, and copies count as new', () => {
  const warfarin = { YaoPinID: 1, YaoPinJG: 30, ShuLiang: 1, ZuoFeiBZ: '1', YiShengZT: '3' }
  const aspirin = { ...warfarin, YaoPinID: 2, YaoPinJG: 5, ZuoFeiBZ: 0 }
  const prescription = (...YiShengJZMXList: object[]) => ({
    ChuFangLX: 1,
    ChuFangJE: '35.00',
    YiShengJZMXList
  })
  const earlier = {
    yiShengJZAList: [{ ZhenDuanMC: '房颤', ZuoFeiBZ: 1 }, { ZhenDuanMC: '冠心病' }],
    yiShengJZMList: [
      prescription(warfarin, aspirin),
      prescription(warfarin),
      { ...prescription(aspirin), ZuoFeiBZ: '1' },
      { ...prescription(aspirin), ChuFangLX: '5' }
    ]
  }
  const { A, M } = continued(earlier, owner)
  expect(A).toEqual([{ ZhenDuanMC: '冠心病' }])
  expect(M).toMatchObject([{ ChuFangJE: '5.00', YiShengJZMXList: [{ YaoPinID: 2, YiShengZT: '0' }] }])
  expect(M[0].YiShengJZMXList).toHaveLength(1)
  expect(sendable({ ...empty, M }).M[0].YiShengJZMXList[0]).not.toHaveProperty('notes')
  expect(patentDrugIds({ ...empty, M: [{ ...prescription(warfarin, aspirin), ChuFangLX: 2 }] })).toBe('^2^')
})

test('a repeat consultation orders no exam or lab again that was paid for; the others are priced anew', () => {
  const [paid, open] = ['1', '0'].map(ShouFeiSB => ({ ShouFeiSB, DanJia: 20, ShuLiang: 1 }))
  const labs = { JianYanDList: [{ JianYanList: [paid] }, { JianYanList: [paid, open] }] }
  const begun = (...JianChaList: object[]) =>
    continued({ yiShengJZE: { JianChaD: { JianChaList, JianChaFY: '40' }, ...labs } }, owner).E
  expect(begun(paid)).toMatchObject({
    JianChaD: { JianChaList: [] },
    JianYanDList: [{ JianYanList: [open], JianYanFY: '20.00' }]
  })
  expect(begun(paid, open).JianChaD).toMatchObject({ JianChaList: [open], isOutdated: true })
  expect(begun(open).JianChaD).not.toHaveProperty('isOutdated')
})

test('an earlier visit still opens if its empty sections are sent as empty texts', () => {
  const nothing = '' as unknown as null
  const earlier = {
    yiShengJZO: nothing,
    yiShengJZAList: nothing,
    yiShengJZMList: nothing,
    yiShengJZE: nothing
  }
  expect(continued(earlier, owner)).toMatchObject({ O: empty.O, A: [], M: [], E: empty.E })
})

test('a drug that was given with a voided one is copied on its own, not into an equal bag', () => {
  const bag = { YaoPinID: 1, YaoPinJGID: 7 }
  const potassium = { YaoPinID: 2, YaoPinJGID: 8, FuYiZID: 7, GeiYaoFSMC: '副药' }
  const lines = [{ ...bag, ZuoFeiBZ: 1 }, potassium, bag].map((line, at) => ({
    ...line,
    ChuFangZH: at < 2 ? 1 : 2
  }))
  const { M } = continued({ yiShengJZMList: [{ ChuFangLX: 1, YiShengJZMXList: lines }] }, owner)
  expect(bundleOf({}, { ...empty, M }).YiShengJZMList[0].YiShengJZMXList).toMatchObject([
    { YaoPinID: 2, FuYiZID: '', ChuFangZH: 1 },
    { YaoPinID: 1, ChuFangZH: 2 }
  ])
})

test('a draft opens only for its own appointment and patient', () => {
  const phone = { ...empty, P: { ChuLiYJ: '休息' } }
  const draft = (appointment: object) => JSON.stringify(bundleOf(appointment, phone))
  const own = { YuYueJLUID: 1, JiuZhenKH: 'A' }
  expect(draftFor(own, draft(own))).toEqual({ phone })
  expect(draftFor({ ...own, JiuZhenKH: 'B' }, draft(own))).toBeUndefined()
  expect(draftFor({}, draft({}))).toBeUndefined()
  expect(draftFor(own, '{"YuYue')).toBeUndefined()
  // A draft of an earlier version of the app.
  const older = { ...bundleOf(own, phone), changed: ['P'], before: empty, known: phone }
  const unwritten = expect.arrayContaining(['ChuLiYJ', 'M'])
  expect(draftFor(own, JSON.stringify(older))).toEqual({ phone, before: phone, unwritten })
})

test.each([
  [[], {}, '请输入诊断'],
  [[{ ZhenDuanID: 0 }, { ZhenDuanSM: '发热' }, { ZhenDuanSM: '咳嗽' }], {}, '请输入诊断'],
  [[{ ZhenDuanID: 1 }, {}], { ZhongYaoTS: '0.00', YaoPinTSFFMC: '水煎服' }, '草药处方贴数不能为空'],
  [[{ ZhenDuanID: 1 }], { ZhongYaoTS: 7 }, '草药方用法不能为空'],
  [[{ ZhenDuanID: 1 }], { ZuoFeiBZ: 1 }, undefined],
  [[{ ZhenDuanID: 1, ZuoFeiBZ: '1' }, {}], {}, '请输入诊断']
])('diagnoses %o with herbs %o', (A, herbs, text) => {
  const rules = finishRules({ ...empty, A, M: [{ ChuFangLX: 4, YiShengJZMXList: [], ...herbs }] })
  expect(rules.find(([broken]) => broken)?.[1]).toBe(text)
})

test('whatever is written in S, O and P is signed', () => {
  const written = fieldsAsValues(...Object.keys(titles))
  const bundle = signedContent(bundleOf({}, { ...empty, S: written, O: written, P: written }))
  const signed = { ...bundle.YiShengJZSList[0], ...bundle.YiShengJZOList[0], ...bundle.YiShengJZPList[0] }
  expect(signed).toMatchObject(written)
})

test('the signed text leaves out what the record lacks and keeps its nulls', () => {
  const bundle = bundleOf({ JinE: null, OpenID: 'x', BingRenXM: '田' }, empty)
  expect(JSON.stringify(signedContent(bundle).YuYueJL)).toBe('{"BingRenXM":"田","JinE":null}')
})

test('a blank diagnosis is not sent, unless it has a note', () => {
  const A = [...empty.A, { ZhenDuanSM: '待查' }, { ZhenDuanID: 7 }]
  expect(sendable({ ...empty, A }).A).toEqual(A.slice(1))
})

test('proposed diseases replace the placeholder and come once for each code', () => {
  const [one, other] = ['A1', 'A2'].map(ICD => ({ ZhenDuanID: 5, ICD }))
  expect(withDiseases(empty.A, [one, other, one]).map(entry => entry.ICD10)).toEqual(['A1', 'A2'])
  const voided = { ZhenDuanID: 5, ICD10: 'A1', ZuoFeiBZ: '1' }
  expect(withDiseases([voided, ...empty.A], [one])).toMatchObject([voided, { ICD10: 'A1', zhenzheng: '' }])
})

test.each([
  [
    [2, 0, 1],
    ['c0', 'a1', 'b2']
  ],
  [[], ['a9', 'b9', 'c9']]
])('diagnoses in the order %o', (mess, shown) => {
  const list = [...'abc'].map(ZhenDuanMC => ({ ZhenDuanMC, ShunXuHao: '9' }))
  const ordered = changed(list, 0, { name: 'zhenduanSX', mess })
  expect(ordered.map(entry => `${entry.ZhenDuanMC}${entry.ShunXuHao}`)).toEqual(shown)
})

test('a diagnosis that replaces another one keeps neither its syndrome nor its code', () => {
  const list = [{ ZhenDuanMC: '喉痹', ICD10: 'A1', ICD: 'A1', zhenzheng: '风热证', ZhenDuanLX: '2' }]
  const mess = { ZhenDuanID: 7, ZhenDuanMC: '高血压', ICD: 'I10', ZhongXiYBZ: 0 }
  expect(changed(list, 0, { name: 'zhenduanMC', mess })).toEqual([
    { ZhenDuanID: 7, ZhenDuanMC: '高血压', ICD10: 'I10', ZhongXiYBZ: 0, ZhenDuanLX: '2' }
  ])
  const favourite = { name: 'zhenduanMC', mess: { ZhenDuanID: 8, ZhongXiYBZ: null } } as const
  expect(changed([{ ZhongXiYBZ: '1' }], 0, favourite)).toMatchObject([{ ZhenDuanID: 8, ZhongXiYBZ: '1' }])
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
])('a reported allergy %j, with %j in the record, shows the warning %j', (GuoMinShi, known, missed) => {
  expect(missedAllergy({ GuoMinShi }, { GuoMinShi: known })).toBe(missed)
})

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
])('allergies %j today and %j earlier differ: %j', (today, earlier, differ) =>
  expect(!!allergyConflict({ GuoMinShi: today }, { GuoMinShi: earlier })).toBe(differ)
)
