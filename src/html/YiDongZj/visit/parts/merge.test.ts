import { expect, test } from 'vitest'
import type { Section } from '@/kit/visit/visitSections'
import type { OrdersSectionRecord } from '@/script/rows/ordering'
import type { PrescriptionRecord } from '@/script/rows/visit'
import { differences, tidied } from './compare'
import { merged } from './merge'
import { recordOf, type Draft } from './record'
import { wordsOf } from './words'

/** "5 10" are two prescriptions of 5 and 10 mg; "5#" has the hospital's number and state, "5$" is also paid for. */
const visit = (doses: string) =>
  recordOf({
    yiShengJZMList: doses.split(' ').map((dose): PrescriptionRecord => ({
      ChuFangID: /[#$]/.test(dose) ? `7${parseFloat(dose)}` : '',
      YiShengZT: dose.includes('#') ? 1 : '0',
      ShouFeiSB: dose.includes('$') ? 1 : null,
      YiShengJZMXList: dose ? [{ YaoPinID: '8', YiCiJL: parseFloat(dose) }] : []
    }))
  })

const dosesOf = (list?: PrescriptionRecord[]) =>
  list
    ?.flatMap(({ ChuFangID, ShouFeiSB, YiShengJZMXList }) =>
      YiShengJZMXList.map(line => `${line.YiCiJL}${ShouFeiSB ? '$' : ChuFangID ? '#' : ''}`)
    )
    .join(' ')

test.each([
  // What the phone had read, what it says now, whether the doctor has changed that, and what the hospital has by now.
  ['5#', '2.5#', ['M'], '5#', { M: '2.5#' }],
  ['5#', '5#', [], '2.5#', { M: '2.5#' }],
  ['5#', '5#', [], '', { M: '' }],
  ['5#', '10#', ['M'], '2.5#', { M: '2.5#', both: '10#' }],
  // Taken over from an earlier visit.
  ['', '5', [], '', { M: '5' }],
  ['', '5', [], '2.5#', { M: '2.5#' }],
  // A finish has counted, but its answer was lost.
  ['', '5 10', ['M'], '5# 10#', { M: '5# 10#' }],
  ['', '5 10', ['M'], '5#', { M: '5#', both: '5# 10' }],
  // A hospital may answer the newest first.
  ['', '5 10', ['M'], '10# 5#', { M: '5# 10#' }],
  ['5# 10#', '5# 10#', [], '10# 5#', { M: '5# 10#' }],
  // Paid for meanwhile.
  ['5#', '5# 10', ['M'], '5$', { M: '5$ 10' }],
  ['5#', '10#', ['M'], '5$', { M: '5$', lost: ['M'] }],
  // A draft of an earlier version.
  [undefined, '5', ['M'], '', { M: '5' }],
  [undefined, '5', ['M'], '2.5#', { M: '2.5#', both: '5#' }]
] as const)('doses of %j that are %j on the phone, %j changed, and %j at the hospital: %j', (...row) => {
  const [before, phone, changed, hospital, expected] = row
  const draft = {
    phone: visit(phone),
    changed: [...changed],
    before: before === undefined ? before : visit(before)
  }
  const { record, both, lost } = merged(draft, visit(hospital), {})
  const result = { M: dosesOf(record.M), both: dosesOf(both.M), lost }
  expect(result).toEqual({ both: undefined, lost: [], ...expected })
})

/** "7: A5 B10+N1 | 8$: C2" are two prescriptions: 7 with A alone and B in a bag with saline, and 8, which is paid for. */
const prescribed = (text: string, more = {}) =>
  recordOf({
    yiShengJZMList: text.split(' | ').map(one => {
      const [, ChuFangID, paid, bags] = /(\d*)(\$?): ?(.*)/.exec(one)!
      const lines = bags.split(' ').flatMap((bag, at) =>
        bag.split('+').map(([drug, ...dose]) => ({
          YaoPinID: drug,
          YaoPinMC: drug === 'N' ? '氯化钠注射液(0.9%)' : drug,
          YiCiJL: dose.join(''),
          ChuFangZH: at + 1
        }))
      )
      return { ChuFangID, ChuFangLX: 1, ShouFeiSB: paid && 1, YiShengJZMXList: bags ? lines : [], ...more }
    })
  })

const textOf = (list?: PrescriptionRecord[]) =>
  list
    ?.map(({ ChuFangID, ShouFeiSB, YiShengJZMXList }) =>
      YiShengJZMXList.reduce(
        (text, { YaoPinID, YiCiJL, ChuFangZH }, at, lines) => {
          const isTogether = at > 0 && ChuFangZH === lines[at - 1].ChuFangZH
          return `${text}${isTogether ? '+' : ' '}${YaoPinID}${YiCiJL}`
        },
        `${ChuFangID}${ShouFeiSB ? '$' : ''}:`
      )
    )
    .join(' | ')

test.each([
  // What the hospital had, what the phone and the hospital have made of it, and what comes out.
  ['stopped there, added here', '7: A5 B1', '7: A5 B1 C1', '7: B1', '7: B1 C1'],
  ['stopped there with its prescription', '7: A5', '7: A5 C1', ':', ': C1'],
  ['two doses', '7: A5 B10', '7: A2 B10', '7: A5 B20', '7: A2 B20'],
  ['tapered', '7: A4 A2 A1 B1', '7: A5 A2 A1 B1', '7: A4 A2 A1 B2', '7: A5 A2 A1 B2'],
  ['divided there', '7: A5 B1', '7: A5 B2', '7: A5 | 8: B1', '7: A5 | 8: B2'],
  ['two bags', '7: N1+A1 N1+B1', '7: N1+A2 N1+B1', '7: N1+A1 N1+B5', '7: N1+A2 N1+B5'],
  ['new bags', ':', '7: N1+A1', '8: N1+B1', '8: N1+B1 | 7: N1+A1'],
  ['the same added', '7: A5', '7: A5 C1', '7: A5 | 8: C1', '7: A5 | 8: C1'],
  ['written anew', '7: A5 B1', '7: A2 B1', '8: A5 B1 C1', '8: A2 B1 C1'],
  ['written anew as it was', '7: A5', '7: A5 C1', '8: A5', '8: A5 | : C1'],
  ['added to what is paid for', '7: A5', '7: A5 C1', '7$: A5', '7$: A5 | : C1'],
  // The same drug is in question, with what comes out if the phone's counts.
  ['one dose', '7: A5 B10', '7: A2 B10', '7: A3 B20', '7: A3 B20', '7: A2 B20'],
  ['one bag', '7: N1+A1', '7: N1+A2', '7: N5+A1', '7: N5+A1', '7: N1+A2'],
  ['added in another dose', '7: A5', '7: A5 C1', '7: A5 | 8: C2', '7: A5 | 8: C2', '7: A5 | 8: C1'],
  ['a step of several', '7: A4 A2 A1', '7: A5 A2 A1', '7: A2 A1', '7: A2 A1', '7: A5 A2 A1'],
  ['stopped there, changed here', '7: A5 B1', '7: A2 B1', '7: B1 C1', '7: B1 C1', '7: B1 C1 A2'],
  ['one of two stopped by each', '7: A5 | 8: A2', '7: A5', '8: A2', '8: A2', '8: A5']
])('drugs, %s: of %s the phone has made %s, the hospital %s', (_, before, phone, hospital, next, other?) => {
  const draft = { phone: prescribed(phone), changed: ['M'] as Section[], before: prescribed(before) }
  const { record, both, lost } = merged(draft, prescribed(hospital), {})
  const filled = record.M.filter(one => one.YiShengJZMXList.length)
  expect([textOf(filled), textOf(both.M), lost]).toEqual([next, other, []])
})

test.each([
  // What a repeat visit took over, what the phone and the hospital have made of it, and what comes out.
  ['stopped there, added here', ': A5 B80', ': A5 B80 | : C10', '7: A5', '7: A5 | : C10'],
  ['two doses', ': A5 B80', ': A5 B160', '7: A10 B80', '7: A10 B160'],
  ['one dose', ': A5 B80', ': A2 B80', '7: A10 B80', '7: A10 B80', '7: A2 B80'],
  ['stopped here', ': A5 B80', ': A5', '7: A5 B80', '7: A5'],
  ['nothing written there', ': A5 B80', ': A5 B80 C10', ':', ': A5 B80 C10'],
  ['a diagnosis there', ': A5 B80', ': A5 B80 | : C10', ':', ': C10', ': A5 B80 | : C10'],
  ['a diagnosis there, stopped here', ': A5 B80', ': C10', ':', ': C10']
])(
  'a repeat visit, %s: of %s the phone has made %s, the hospital %s',
  (what, earlier, phone, hospital, next, other?) => {
    const draft = { phone: prescribed(phone), changed: ['M'] as Section[], before: recordOf({}) }
    const A = what.startsWith('a diagnosis') ? [{ ZhenDuanID: 1 }] : []
    const now = { ...prescribed(hospital), O: { TiZheng: '咽红' }, A }
    const { record, both } = merged({ ...draft, known: prescribed(earlier) }, now, {})
    const filled = record.M.filter(one => one.YiShengJZMXList.length)
    expect([textOf(filled), textOf(both.M)]).toEqual([next, other])
  }
)

test('a repeat visit, round by round: what a computer has stopped or deleted does not come back', () => {
  let draft: Draft = { phone: prescribed(': A5 B80 C1'), changed: [], before: recordOf({}) }
  draft.known = draft.phone
  for (const [hospital, next] of [
    [':', ': A5 B80 C1'],
    ['7: A5 C1', '7: A5 C1'],
    ['7: A5', '7: A5'],
    [':', ':'],
    ['8: B80', '8: B80']
  ]) {
    const now = prescribed(hospital)
    const { record, known } = merged(draft, now, {})
    expect(textOf(record.M)).toBe(next)
    draft = { ...draft, phone: record, before: now, known }
  }
})

test.each([
  // A history that the patient has told, the earlier visit and the hospital by now have, and what comes out.
  ['哮喘', '', '哮喘', '哮喘'],
  ['哮喘', '胃炎', '哮喘', '胃炎'],
  ['哮喘', '胃炎', '肾炎', '肾炎'],
  ['', '胃炎', '', '胃炎']
])('a repeat visit takes no text away: %j, %j, %j: %j', (told, earlier, hospital, next) => {
  const visit = (JiWangShi: string, XianBingShi: string, TiZheng: string) =>
    recordOf({ yiShengJZS: { JiWangShi }, yiShengJZO: { XianBingShi, TiZheng } })
  const said = { JiWangShi: told }
  const known = visit(earlier, '头晕', '咽红')
  for (const ZhuSu of ['', '续方']) {
    const phone = { ...known, S: { ...known.S, ZhuSu } }
    const changed: Section[] = ZhuSu ? ['S'] : []
    const draft = { phone, changed, before: recordOf({ yiShengJZS: said }), known }
    const { record, both } = merged(draft, visit(hospital, '头痛', ''), said)
    expect([record.S, record.O, both]).toMatchObject([
      { JiWangShi: next },
      { XianBingShi: '头痛', TiZheng: '咽红' },
      {}
    ])
  }
})

test.each([
  // What the patient has said, the earlier visit, and the hospital by now, and what comes out.
  ['青霉素', '无', '青霉素', '青霉素'],
  ['青霉素', '磺胺', '青霉素', '青霉素、磺胺'],
  ['无', '无', '头孢', '头孢'],
  ['', '磺胺', '无', '磺胺'],
  ['', '磺胺', '', '磺胺']
])('a repeat visit keeps all allergies: %j, %j, %j: %j', (said, earlier, hospital, all) => {
  const [begun, now] = [earlier, hospital].map(GuoMinShi =>
    recordOf({ yiShengJZS: { ZhuSu: '头晕', GuoMinShi } })
  )
  const phone = { ...begun, S: { ...begun.S, ZhuSu: '头晕1天' } }
  const patient = { ZhuSu: '配药', GuoMinShi: said }
  const draft = { phone, changed: ['S'] as Section[], before: recordOf({ yiShengJZS: patient }) }
  const { record, both } = merged({ ...draft, known: begun }, now, patient)
  expect([record.S.ZhuSu, record.S.GuoMinShi, both]).toEqual(['头晕1天', all, {}])
})

test.each([
  // What the phone and the hospital make of the allergies that the patient has told, and what comes out.
  ['青霉素、头孢', '无', '无'],
  ['青霉素、头孢', '头孢', '头孢'],
  ['青霉素、头孢', '', '青霉素、头孢'],
  ['青霉素、头孢', '磺胺', '磺胺、青霉素、头孢'],
  ['青霉素、头孢', '否认青霉素、头孢过敏', '否认青霉素、头孢过敏'],
  ['青霉素、头孢', '患者否认过敏', '患者否认过敏'],
  ['青霉素、头孢', '阿司匹林不耐受', '阿司匹林不耐受、青霉素、头孢'],
  ['头孢', '青霉素', '青霉素', '头孢']
])(
  'allergies to 青霉素 and 头孢, %j on the phone and %j at the hospital: %j',
  (own, theirs, next, other?) => {
    const said = { GuoMinShi: '青霉素、头孢', JiWangShi: '哮喘' }
    const visit = (GuoMinShi: string, more = {}) => recordOf({ yiShengJZS: { ...said, GuoMinShi, ...more } })
    const before = visit(said.GuoMinShi)
    const draft = { phone: visit(own, { TuPianDZ: 'a.jpg' }), changed: ['S'] as Section[], before }
    const { record, both } = merged(draft, visit(theirs, { ZhuSu: '咳嗽' }), said)
    expect([record.S, both.S?.GuoMinShi]).toMatchObject([{ GuoMinShi: next, TuPianDZ: 'a.jpg' }, other])
  }
)

test('a history that the hospital has written since is news, also in the words of the patient', () => {
  const visit = (JiWangShi: string) => recordOf({ yiShengJZS: { JiWangShi } })
  const draft = { phone: visit('高血压'), changed: ['S'] as Section[], before: visit('') }
  const { record, both } = merged(draft, visit('哮喘'), { JiWangShi: '哮喘' })
  expect([record.S.JiWangShi, both.S?.JiWangShi]).toEqual(['哮喘', '高血压'])
})

test.each([
  // Names, doses and numbers of lines, before, on the phone and at the hospital, and what comes out.
  ['A1#1 B1#2', 'A1#1 B2#2', 'A1#5 B1#6', 'A1#5 B2#6'],
  ['A1#1 B1#2', 'A1#1 B2#2', 'C1#1 A1#2 B1#3', 'C1#1 A1#2 B2#3'],
  ['A1#1 B1#2', 'A1#1 B1#2 D1#', 'B1#1', 'B1#1 D1#']
])(
  'lines keep the numbers that the hospital has for them: %s, %s, %s: %s',
  (before, phone, hospital, next) => {
    const numbered = (text: string) => {
      const record = prescribed(`7: ${text.replace(/#\d*/g, '')}`)
      record.M[0].YiShengJZMXList.forEach(
        (line, at) => (line.YiShengJZMXID = text.split(' ')[at].split('#')[1])
      )
      return record
    }
    const draft = { phone: numbered(phone), changed: ['M'] as Section[], before: numbered(before) }
    const { M } = merged(draft, numbered(hospital), {}).record
    const lines = M[0].YiShengJZMXList.map(line => `${line.YaoPinID}${line.YiCiJL}#${line.YiShengJZMXID}`)
    expect(lines.join(' ')).toBe(next)
  }
)

test('a herbal prescription is one thing, with its doses', () => {
  const herbs = (ZhongYaoTS: number, text: string) => prescribed(text, { ChuFangLX: 4, ZhongYaoTS })
  const draft = { phone: herbs(14, '7: A10 B3'), changed: ['M'] as Section[], before: herbs(7, '7: A10 B3') }
  const { record, both } = merged(draft, herbs(7, '7: A15 B3'), {})
  expect([record.M, both.M]).toMatchObject([
    [{ ZhongYaoTS: 7, YiShengJZMXList: [{ YiCiJL: '15' }, { YiCiJL: '3' }] }],
    [{ ZhongYaoTS: 14, YiShengJZMXList: [{ YiCiJL: '10' }, { YiCiJL: '3' }] }]
  ])
})

test('two herbal prescriptions are two things, also with a herb in common', () => {
  const herbs = (days: number, text: string) => prescribed(text, { ChuFangLX: 4, ZhongYaoTS: days })
  const [before, hospital] = [7, 14].map(days => herbs(days, '7: A15 B6 D9 E3'))
  const phone = { ...before, M: [...before.M, ...herbs(5, ': C10 B6 F9 G3').M] }
  const { record, both } = merged({ phone, changed: ['M'], before }, hospital, {})
  expect(record.M.map(one => [textOf([one]), one.ZhongYaoTS])).toEqual([
    ['7: A15+B6+D9+E3', 14],
    [': C10+B6+F9+G3', 5]
  ])
  expect(both).toEqual({})
})

test.each([
  // What the hospital had before, what a finish has sent, the phone and the hospital have by now, and what comes out.
  ['7: A5', '7: A5 C1', '7: A5 C1', '7: A5', '7: A5', '7: A5 C1'],
  ['7: A5', undefined, '7: A5 C1', '7: A5', '7: A5 C1'],
  [':', ': A5 B2', ': A5', '7: A5 B2', '7: A5'],
  [':', ': A5 B2', ': A5 C1', '7: A5 B2', '7: A5 | : C1'],
  [':', ': A5 B2', ':', '7: A5 B2', ':'],
  // The hospital has given the prescription another number.
  ['7: A5', '7: A5 B2', '7: A5 B2 C1', '8: A5 B2', '8: A5 B2 | : C1']
])(
  'a finish on %s of which nobody knows whether it has counted: %s was sent, the phone has %s, the hospital %s',
  (before, sent, phone, hospital, next, other?) => {
    const draft = {
      phone: prescribed(phone),
      changed: ['M'] as Section[],
      before: prescribed(before),
      sent: sent ? prescribed(sent) : undefined
    }
    const { record, both } = merged(draft, prescribed(hospital, { YiShengZT: 1 }), {})
    const filled = record.M.filter(one => one.YiShengJZMXList.length)
    expect([textOf(filled) || ':', textOf(both.M)]).toEqual([next, other])
  }
)

test('what was taken out after a finish that has counted unheard stays out', () => {
  const visit = (GuoMinShi: string, ids: number[], ChuLiYJ: string) =>
    recordOf({
      yiShengJZS: { GuoMinShi },
      yiShengJZAList: ids.map(ZhenDuanID => ({ ZhenDuanID })),
      yiShengJZP: { ChuLiYJ }
    })
  const said = { GuoMinShi: '青霉素' }
  const [before, sent, phone] = [
    visit('青霉素', [1], ''),
    visit('磺胺', [1, 2], '休息'),
    visit('磺胺', [1], '')
  ]
  const draft = { phone, changed: ['S', 'A', 'P'] as Section[], before, known: before, sent }
  const { record, both } = merged(draft, sent, said)
  expect([record.S.GuoMinShi, record.A.length, record.P.ChuLiYJ, both]).toEqual(['磺胺', 1, '', {}])
})

test('what the hospital does not have yet is checked again beside what is new there', () => {
  // What the patient has said stands nowhere else until the visit is saved.
  const before = { ...prescribed('7: A5'), S: { GuoMinShi: '青霉素' } }
  const draft = { phone: { ...before, M: prescribed('7: A5 C1').M }, changed: ['M'] as Section[], before }
  const checksOf = (hospital: string) =>
    merged(draft, prescribed(hospital), {}).record.M[0].YiShengJZMXList.map(line => !!line.notes?.isUnchecked)
  expect(checksOf('7: A5 B1')).toEqual([false, false, true])
  expect(checksOf('7: A5')).toEqual([false, false])
})

test.each([
  ['A', 'A B', 'A C', 'A C B'],
  ['A B', 'A B C', 'A', 'A C'],
  ['A', 'B A', 'A C', 'A C', 'B A'],
  ['', 'A', 'B', 'B', 'A']
])(
  'of the diagnoses %j the phone has made %j, the hospital %j: %j',
  (before, phone, hospital, next, other?) => {
    const diagnosed = (text: string) =>
      recordOf({ yiShengJZAList: text.split(' ').map(ZhenDuanID => ({ ZhenDuanID })) })
    const draft = { phone: diagnosed(phone), changed: ['A'] as Section[], before: diagnosed(before) }
    const { record, both } = merged(draft, diagnosed(hospital), {})
    expect([record.A, both.A].map(list => list?.map(one => one.ZhenDuanID).join(' '))).toEqual([next, other])
  }
)

test.each([
  ['海鲜', '海鲜、青霉素', '磺胺、海鲜', '磺胺、海鲜、青霉素'],
  ['无', '青霉素', '头孢', '头孢、青霉素'],
  ['海鲜', '青霉素', '海鲜、磺胺', '海鲜、磺胺', '青霉素'],
  ['', '无', '磺胺', '磺胺', '无']
])(
  'of the allergies %j the phone has made %j, the hospital %j: %j',
  (before, phone, hospital, next, other?) => {
    const allergic = (GuoMinShi: string) => recordOf({ yiShengJZS: { GuoMinShi } })
    const draft = { phone: allergic(phone), changed: ['S'] as Section[], before: allergic(before) }
    const { record, both } = merged(draft, allergic(hospital), {})
    expect([record.S.GuoMinShi, both.S?.GuoMinShi]).toEqual([next, other])
  }
)

test.each([
  ['无', '青霉素', '无', '青霉素'],
  ['无', '青霉素', '海鲜', '海鲜、青霉素'],
  ['海鲜', '海鲜、青霉素', '海鲜', '海鲜、青霉素'],
  ['青霉素', '无', '青霉素', '青霉素']
])(
  'a patient has said %j, an earlier visit %j, and the hospital has %j by now: %j',
  (GuoMinShi, earlier, hospital, all) => {
    const phone = recordOf({ yiShengJZS: { ZhuSu: '续方', GuoMinShi: earlier } })
    const draft = { phone, changed: [], before: recordOf({ yiShengJZS: { GuoMinShi } }) }
    const now = recordOf({ yiShengJZS: { ZhuSu: '复诊', GuoMinShi: hospital } })
    expect(merged(draft, now, {}).record.S).toMatchObject({ ZhuSu: '复诊', GuoMinShi: all })
  }
)

const labs = (...names: string[]) => names.map(YiLiaoXH => ({ JianYanList: [{ YiLiaoXH }] }))

test('texts and orders are merged one by one, and only what both have changed is in question', () => {
  const said = { JiaZuShi: '哮喘', TiZhong: 60 }
  const before = recordOf({
    yiShengJZS: { ...said, ZhuSu: '咳嗽', TiZhong: 605 },
    yiShengJZE: { JianYanDList: labs('1') }
  })
  const hospital = recordOf({
    yiShengJZS: {
      ZhuSu: '咳嗽',
      TiWen: 38.5,
      GuoMinShi: '青霉素',
      JiaZuShi: null,
      TiZhong: null,
      YiShengJZSID: 7
    },
    yiShengJZE: { JianYanDList: labs('1', '2') }
  })
  const phone = {
    ...before,
    S: { ...before.S, ZhuSu: '咳嗽三天' },
    E: { ...before.E, JianChaD: { JianChaList: [{ XiangMuID: 3 }] } }
  }
  const changed: Section[] = ['S', 'E']
  expect(merged({ phone, changed, before }, hospital, said)).toMatchObject({
    record: {
      S: {
        ZhuSu: '咳嗽三天',
        TiWen: 38.5,
        GuoMinShi: '青霉素',
        JiaZuShi: '哮喘',
        TiZhong: '',
        YiShengJZSID: 7
      },
      E: { JianChaD: { JianChaList: [{ XiangMuID: 3 }] }, JianYanDList: labs('1', '2') }
    },
    both: {},
    lost: []
  })
  phone.S = { ...phone.S, GuoMinShi: '无' }
  const { both, ...result } = merged({ phone, changed, before }, hospital, said)
  expect(result.record.S).toMatchObject({ ZhuSu: '咳嗽三天', TiWen: 38.5, GuoMinShi: '青霉素' })
  expect(both.S).toMatchObject({ ZhuSu: '咳嗽三天', TiWen: 38.5, GuoMinShi: '无' })
  expect(wordsOf('S', both.S!, result.record.S)).toBe('过敏史：无')
})

test('labs and exams are merged one by one: one that is stopped, one that is paid for, and a film fee', () => {
  const exams = (JiaoPianF: string, ...names: string[]) => ({
    JianChaD: {
      JiaoPianF,
      JianChaFY: '100.00',
      JianChaList: names.map(name => ({ XiangMuID: name[0], ShouFeiSB: name[1] ? 1 : 0 }))
    }
  })
  const orders = (yiShengJZE: OrdersSectionRecord) => recordOf({ yiShengJZE })
  const before = orders({ ...exams('', '1', '2'), JianYanDList: labs('1', '2') })
  const phone = orders({ ...exams('0', '1', '2', '3'), JianYanDList: labs('1', '2', '3') })
  const hospital = orders({ ...exams('', '1$', '4'), JianYanDList: labs('2', '4') })
  const { record, both } = merged({ phone, changed: ['E'], before }, hospital, {})
  expect(both).toEqual({})
  expect(record.E).toMatchObject({
    ...exams('0', '1$', '4', '3'),
    JianChaD: { isOutdated: true },
    JianYanDList: labs('2', '4', '3')
  })
})

test.each([80, 95])('no blood pressure is put together from two measurements: 150/%i, 130/95', own => {
  const measured = (ShouSuoYa: number, ShuZhangYa: number) =>
    recordOf({ yiShengJZS: { ShouSuoYa, ShuZhangYa } })
  const draft = { phone: measured(150, own), changed: ['S'] as Section[], before: measured(130, 80) }
  const { record, both } = merged(draft, measured(130, 95), {})
  expect([record.S, both.S]).toMatchObject([measured(130, 95).S, measured(150, own).S])
})

const herbs = (usage: object) => ({
  yiShengJZMList: [{ ChuFangLX: 4, ZhongYaoTS: 7, ...usage, YiShengJZMXList: [{ YaoPinID: 8 }] }]
})
const infusion = (choice: object) => ({
  yiShengJZMList: [
    {
      ChuFangLX: 1,
      YiShengJZMXList: [
        { YaoPinID: 1, YaoPinMC: '氯化钠注射液', ChuFangZH: 1 },
        { YaoPinID: 2, YaoPinMC: '氯化钾注射液', ChuFangZH: 1, ...choice }
      ]
    }
  ]
})
const exam = (choice: object) => ({
  yiShengJZE: { JianChaD: { ...choice, JianChaList: [{ XiangMuID: 3 }] } }
})
const lab = (choice: object) => ({
  yiShengJZE: { JianYanDList: [{ JianYanList: [{ YiLiaoXH: 1, ...choice }] }] }
})
const treatment = (ShuLiang: number) => ({
  yiShengJZE: { ZhiLiaoDList: [{ ZhiLiaoList: [{ YiLiaoXH: 2, ShuLiang }] }] }
})

test.each([
  [
    'M',
    herbs({ ChuFangLB: '1', ChuFangLBMC: '普通处方' }),
    herbs({ ChuFangLB: '2', ChuFangLBMC: '急诊处方' })
  ],
  ['M', herbs({ DaiJianBZ: '1' }), herbs({ DaiJianBZ: '0' })],
  ['M', herbs({ YaoPinTSFFID: 1, YaoPinTSFFMC: '水煎服' }), herbs({ YaoPinTSFFID: 2, YaoPinTSFFMC: '外用' })],
  ['M', infusion({ YaoPinJGID: 3, YaoPinGG: '1g' }), infusion({ YaoPinJGID: 4, YaoPinGG: '1.5g' })],
  ['M', infusion({ ZhuSheCS: 3 }), infusion({ ZhuSheCS: 6 })],
  ['M', infusion({ ChuFangZH: 1 }), infusion({ ChuFangZH: 2 })],
  ['E', exam({ JiaoPianF: null }), exam({ JiaoPianF: '0' })],
  ['E', lab({ ZiFuBL: null }), lab({ ZiFuBL: 0 })],
  ['E', lab({ YangBenLX: 1, YangBenLXMC: '血清' }), lab({ YangBenLX: 2, YangBenLXMC: '全血' })],
  ['E', treatment(3), treatment(30)]
] as const)('in %s one choice alone is a difference, and is shown: %j, %j', (name, first, second) => {
  const [one, other] = [tidied(recordOf(first)), tidied(recordOf(second))]
  expect(differences(one, other)).toEqual([name])
  expect(wordsOf(name, one[name], other[name])).not.toBe(wordsOf(name, other[name], one[name]))
})

test.each([
  ['5 10', '5 2.5', ' 每次10；其余相同'],
  ['5', '5 10', '无此项；其余相同'],
  ['5 5', '5', ' 每次5；其余相同'],
  ['5 10', '2.5', ' 每次5； 每次10'],
  ['5 10', '10 5', ' 每次5； 每次10']
])('of %j beside %j the doctor is told %j', (doses, others, words) =>
  expect(wordsOf('M', visit(doses).M, visit(others).M)).toBe(words)
)

test('where the solvent of one of several bags differs, the question tells what is in it', () => {
  const [one, other] = ['7: N1+A1 N1+B1', '7: N1+A1 N2+B1'].map(text => tidied(prescribed(text)).M)
  expect(wordsOf('M', other, one)).toBe(
    '氯化钠注射液(0.9%) 每次2；B 每次1/与氯化钠注射液(0.9%)2同组；其余相同'
  )
})

test('the question shows which diagnosis is the main one', () => {
  const [one, other] = ['感冒 高血压', '糖尿病 感冒 高血压'].map(
    names => recordOf({ yiShengJZAList: names.split(' ').map(ZhenDuanMC => ({ ZhenDuanMC })) }).A
  )
  expect(wordsOf('A', other, one)).toBe('糖尿病；感冒；高血压')
})

test('what a hospital adds or writes in another way is no difference', () => {
  const drugs = [
    { YaoPinID: 1, YaoPinJGID: 7, ChuFangZH: 7 },
    { YaoPinID: 2, ChuFangZH: 7, FuYiZID: 7, YiCiJL: '.5' }
  ]
  const said = recordOf({
    yiShengJZS: { TiWen: '36.50', GuoMinShi: '' },
    yiShengJZMList: [{ YiShengZT: '0', YiShengJZMXList: drugs }],
    yiShengJZE: { JianChaD: '' }
  })
  const saved = recordOf({
    yiShengJZS: { TiWen: 36.5, GuoMinShi: null, YiShengJZSID: 7 },
    yiShengJZAList: [],
    yiShengJZMList: [
      {
        YiShengZT: 1,
        YiShengJZMXList: drugs.map(drug => ({ ...drug, YiCiJL: drug.YiCiJL && 0.5, ChuFangZH: 1 }))
      },
      { ChuFangID: 8, ChuFangLB: '1', YiShengJZMXList: [] }
    ]
  })
  expect(differences(said, saved)).toEqual([])
  saved.M[0].YiShengJZMXList[1].YiCiJL = 5
  expect(differences(said, saved)).toEqual(['M'])
})
