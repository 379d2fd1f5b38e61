import { expect, test } from 'vitest'
import type { ExamOrderItem, OrdersSectionRecord } from '@/script/rows/ordering'
import type { PrescriptionRecord, Subjective } from '@/script/rows/visit'
import { Random } from '../../../../../hospital/random'
import { differences, tidied, unwrittenIn } from './compare'
import { merged } from './merge'
import { recordOf, type Draft } from './record'
import { describeChanges } from './words'

type Visit = Draft['phone']

/** Merges what the phone has made of a visit `before` with what the hospital has by now. */
const mergeVisit = (hospital: Visit, before: Visit, phone: Visit, more: Partial<Draft> = {}, report = {}) =>
  merged({ phone, before, unwritten: unwrittenIn(before, {}), ...more }, hospital, report)

/** For a repeat visit, of which the hospital has nothing yet. */
const repeat = { unwritten: unwrittenIn(recordOf({}), {}) }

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
          ChuFangZH: at + 1,
          YiShengJZMXID: ChuFangID && `${ChuFangID}-${at}-${drug}`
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

const drugsOf = ({ M }: Visit) => textOf(M.filter(one => one.YiShengJZMXList.length)) || ':'

test.each([
  // What the hospital had, what the phone ("here") and the hospital ("there") have made of it, and the result.
  ['changed here', '7: A5 B1', '7: A2 B1', '7: A5 B1', '7: A2 B1'],
  ['changed there', '7: A5 B1', '7: A5 B1', '7: A5 B2', '7: A5 B2'],
  ['stopped there, added here', '7: A5 B1', '7: A5 B1 C1', '7: B1', '7: B1 | : C1'],
  ['all stopped there, added here', '7: A5', '7: A5 C1', ':', ': C1'],
  ['stopped here, changed there', '7: A5 B1', '7: A5', '7: A2 B1', '7: A2'],
  ['two doses', '7: A5 B10', '7: A2 B10', '7: A5 B20', '7: B20 | : A2'],
  ['tapered', '7: A4 A2 A1 B1', '7: A5 A2 A1 B1', '7: A4 A2 A1 B2', '7: B2 | : A5 A2 A1'],
  ['the same added', '7: A5', '7: A5 C1', '7: A5 | 8: C1', '7: A5 | 8: C1'],
  ['written anew as it was', '7: A5', '7: A5 C1', '8: A5', '8: A5 | : C1'],
  ['bags with one solvent', '7: N1+A1 N1+B1', '7: N1+A2 N1+B1', '7: N1+A1 N1+B3', '7: N1+B3 | : N1+A2'],
  ['paid for', '7: A5', '7: A2 C1', '7$: A5', '7$: A5 | : C1'],
  // Several prescriptions of the same drug are merged one by one.
  [
    'stopped here beside a paid one',
    '7$: A5 | 8: A5 B1',
    '7$: A5 | 8: B1',
    '7$: A5 | 8: A5 B2',
    '7$: A5 | 8: B2'
  ],
  [
    'changed here beside a paid one',
    '7$: A5 | 8: A5',
    '7$: A5 | 8: A2',
    '7$: A5 | 8: A5 B1',
    '7$: A5 | 8: B1 | : A2'
  ],
  ['ordered once more', '7: A5', '7: A5 | : A5', '7$: A5', '7$: A5 | : A5'],
  ['one stopped here, one changed there', '7: A5 | 8: A3', '7: A5', '7: A2 | 8: A3', '7: A2'],
  ['one of two stopped by both', '7: A5 | 8: A5', '7: A5', '7: A5 B1', '7: A5 B1'],
  ['both stopped here, one paid for', '7: A5 | 8: A5 B1', '8: B1', '7$: A5 | 8: A5 B1', '7$: A5 | 8: B1'],
  ['and the other stopped there', '7: A5 | 8: A5 B1', '8: B1', '7$: A5 | 8: B1', '7$: A5 | 8: B1'],
  ['stopped here, a step more there', '7: A5 B1', '7: B1', '7: A5 A2 B1', '7: A5 A2 B1'],
  ['another stopped by each', '7: A5 | 8: A2', '7: A5', '8: A2', '8: A2'],
  ['stopped here, the paid one noted there', '7$: A5 | 8: A5', '7$: A5', '7$: A2 | 8: A5', '7$: A2'],
  ['ordered by both, paid for there', '7: B1', '7: B1 | : A5', '7: B1 | 8$: A2', '7: B1 | 8$: A2'],
  ['a paid bag, emptied here', '7: N1+A1', '7: N1', '7$: N1+A1', '7$: N1+A1'],
  ['stopped here beside a refunded one', '7$: A5 | 8: A3', '7$: A5', '7: A5 | 8: A3', '7: A5'],
  ['refunded, written anew here', '7$: A5', '7$: A5 | : A2', '7: A5', '7: A5 | : A2'],
  ['refunded and deleted, written anew here', '7$: A5', '7$: A5 | : A2', ':', ': A2'],
  ['refunded and corrected there, written anew here', '7$: A5', '7$: A5 | : A2', '7: A3', '7: A3'],
  ['stopped here, the paid one refunded and stopped there', '7$: A5 | 8: A5', '7$: A5', '8: A5', ':'],
  ['a dose split in two here, paid for as it was', '7: A10', '7: A6 | : A4', '7$: A10', '7$: A10'],
  // The steps of a dose stay together, in their order.
  [
    'a step changed beside a paid one',
    '7: A9 | 8: A4 A2',
    '7: A9 | 8: A5 A2',
    '7$: A9 | 8: A4 A2',
    '7$: A9 | 8: A5 A2'
  ],
  ['a step before a paid one', '7: A4', '7: A8 A4', '7$: A4', '7$: A4'],
  ['a step changed by each', '7: A12 A8 A10', '7: A12 A14', '7: A12 A10', '7: A12 A10'],
  ['a step stopped by both', '7: A1 A2 | 8: A3', '7: A9 | 8: A3', '7: A2 | 8: A3', '7: A2 | 8: A3'],
  ['a step stopped by both, ordered anew there', '7: A1 A2', '7: A1', '7: A1 | 8$: A3', '7: A1 | 8$: A3'],
  ['the other of two alike paid for', '7: A5 A3 | 8: A5', '7: A5', '7: A5 A3 | 8$: A5', '8$: A5 | 7: A5'],
  ['moved here, stopped there', '7: A5 | 8: A4', '8: A4 A5', '8: A4', '8: A4'],
  // Two prescriptions or bags were put into one on the phone: no drug is lost or doubled.
  ['one paid for', '7: A8 | 8: A6', '7: A8 A6', '7$: A8 | 8: A6', '7$: A8 | 8: A6'],
  ['and a step stopped', '7: A3 A2 | 8: A1', '7: A3 A1', '7: A3 A2 | 8$: A1', '7: A3 A2 | 8$: A1'],
  ['both halved, one paid for', '7: A2 | 8: A1', '7: A1 | 8: A0.5', '7$: A2 | 8: A1', '7$: A2 | 8: A0.5'],
  ['one bag paid for', '7: N1+A1 | 8: N1+B1', '7: N1+A1+B1', '7: N1+A1 | 8$: N1+B1', '7: N1+A1 | 8$: N1+B1'],
  ['the other one', '7: N1+A1 | 8: N1+B1', '7: N1+A1+B1', '7$: N1+A1 | 8: N1+B1', '7$: N1+A1 | 8: N1+B1'],
  ['begun here, known there', '7: A5 B1', '7: A2 B1 | 8: C1', '7: A5 B1 | 8:', '7: A2 B1 | 8: C1'],
  // Where both have changed a drug, or what is given with it, the hospital's change counts.
  ['one dose', '7: A5 B10', '7: A2 B10', '7: A3 B20', '7: A3 B20'],
  ['one bag', '7: N1+A1', '7: N1+A2', '7: N5+A1', '7: N5+A1'],
  ['added in another dose', '7: A5', '7: A5 C1', '7: A5 | 8: C2', '7: A5 | 8: C2'],
  ['stopped there, changed here', '7: A5 B1', '7: A2 B1', '7: B1 C1', '7: B1 C1']
])('drugs, %s: of %s the phone has made %s, the hospital %s: %s', (_, before, phone, hospital, next) => {
  const result = mergeVisit(prescribed(hospital), prescribed(before), prescribed(phone))
  expect(drugsOf(result.phone)).toBe(next)
})

test('several prescriptions of a drug are each sent as intended, whatever is paid for and refunded', () => {
  const random = new Random('payments')
  for (let round = 0; round < 500; round++) {
    // All doses differ, so that each can be recognised.
    const orders = [1, 2, 3].slice(random.whole(0, 2)).map(id => ({ id, isPaid: random.chance(0.3) }))
    const hospital = () =>
      prescribed(orders.map(({ id, isPaid }) => `${id}${isPaid ? '$' : ''}: A${id}`).join(' | '))
    const intended = new Map(orders.map(({ id }) => [id, `A${id}`]))
    let draft: Draft = { phone: hospital(), before: hospital(), unwritten: unwrittenIn(hospital(), {}) }
    const story = [drugsOf(draft.phone)]
    for (const dose of [7, 8, 9]) {
      const order = random.pick(orders)
      const [now, next] = [intended.get(order.id), random.pick(['', `A${dose}`])]
      let phone = drugsOf(draft.phone)
      if (random.chance(0.3)) {
        phone += ` | : B${dose}`
        intended.set(dose, `B${dose}`)
      } else if (now && !order.isPaid) {
        phone = phone.replace(now, next)
        intended.set(order.id, next)
      }
      const charged = random.pick(orders)
      charged.isPaid = !charged.isPaid
      for (const { id, isPaid } of orders) if (isPaid) intended.set(id, `A${id}`)
      draft = merged({ ...draft, phone: prescribed(phone) }, hospital(), {})
      story.push(phone, drugsOf(hospital()), drugsOf(draft.phone))
      const wanted = [...intended.values()].filter(Boolean).toSorted()
      expect(
        drugsOf(draft.phone)
          .match(/[AB]\d/g)
          ?.toSorted() ?? [],
        story.join('\n')
      ).toEqual(wanted)
    }
  }
})

test.each([
  // What a repeat visit took over, what the phone and the hospital have made of it, and the result.
  ['stopped there, added here', ': A5 B80', ': A5 B80 C10', '7: A5', '7: A5 | : C10'],
  ['another drug there', ': A5 | : B80', ': A5 | : B80', '7: C1', '7: C1'],
  ['stopped here', ': A5 B80', ': A5', '7: A5 B80', '7: A5'],
  ['nothing written there', ': A5 B80', ': A5 C10', ':', ': A5 C10']
])('a repeat visit, %s: of %s the phone has made %s, the hospital %s: %s', (_, earlier, phone, now, next) => {
  const hospital = { ...prescribed(now), O: { TiZheng: '咽红' } }
  const result = mergeVisit(hospital, prescribed(earlier), prescribed(phone), repeat)
  expect([drugsOf(result.phone), result.phone.O.TiZheng]).toEqual([next, '咽红'])
})

test('a repeat visit, round by round: what a computer has stopped or deleted does not come back', () => {
  const earlier = prescribed(': A5 B80 C1')
  let draft: Draft = { phone: earlier, before: earlier, ...repeat }
  for (const [hospital, next] of [
    [':', ': A5 B80 C1'],
    ['7: A5 C1', '7: A5 C1'],
    ['7: A5', '7: A5'],
    [':', ':'],
    ['8: B80', '8: B80']
  ]) {
    draft = merged(draft, prescribed(hospital), {})
    expect(drugsOf(draft.phone)).toBe(next)
  }
})

/** A finished visit always has a diagnosis. */
const finished = (drugs: string, more = {}) => ({ ...prescribed(drugs, more), A: [{ ZhenDuanID: 1 }] })

test.each([
  // What a finish without an answer has sent, what the phone and the hospital have by now, and the result.
  ['it has counted', ': A5 B2', ': A5 B2', '7: A5 B2', '7: A5 B2'],
  ['stopped since', ': A5 B2', ': A5', '7: A5 B2', '7: A5'],
  ['all stopped since', ': A5 B2', ':', '7: A5 B2', ':'],
  ['another dose since', ': A5 B2', ': A5 B3', '7: A5 B2', '7: A5 | : B3'],
  ['stopped here, changed there', ': A5 B2', ': A5', '7: A7 B2', '7: A7'],
  ['stopped there', ': A5 B2', ': A5 B2', '7: A5', '7: A5']
])('a finish without an answer, %s: %s was sent, the phone has %s, the hospital %s: %s', (...row) => {
  const [, sent, phone, hospital, next] = row
  const result = mergeVisit(finished(hospital), prescribed(':'), finished(phone), { sent: finished(sent) })
  expect(drugsOf(result.phone)).toBe(next)
})

test.each([
  [':', ': A5 B2'],
  ['7: C1', '7: C1 | : A5 B2']
])('a finish that may not have arrived removes no drugs: the hospital has %s, the result is %s', (...row) => {
  const [hospital, next] = row
  const sent = finished(': A5 B2')
  for (const now of [prescribed(hospital), finished(hospital)])
    expect(drugsOf(mergeVisit(now, prescribed(':'), sent, { sent }).phone)).toBe(next)
})

test('drugs that were sent stay if the hospital has none, even if the note sent with them has arrived', () => {
  const P = { ChuLiYJ: '多饮水' }
  const [sent, hospital, later] = [': A5', ':', '7: B80'].map(drugs => ({ ...finished(drugs), P }))
  const draft = mergeVisit(hospital, prescribed(': A5 B80'), sent, { ...repeat, sent })
  expect(drugsOf(draft.phone)).toBe(': A5')
  // A drug that was stopped on the phone counts as new if a computer prescribes it later.
  expect(drugsOf(merged(draft, later, {}).phone)).toBe('7: B80 | : A5')
})

test('two herbal prescriptions with one herb in common stay separate', () => {
  const herbs = (ZhongYaoTS: number, text: string) => prescribed(text, { ChuFangLX: 4, ZhongYaoTS })
  const [before, hospital] = [7, 14].map(days => herbs(days, '7: A15 B6 D9'))
  const phone = { ...before, M: [...before.M, ...herbs(5, ': C10 B6 F9').M] }
  const { M } = mergeVisit(hospital, before, phone).phone
  expect(M.map(one => [textOf([one]), one.ZhongYaoTS])).toEqual([
    ['7: A15+B6+D9', 14],
    [': C10+B6+F9', 5]
  ])
})

test('changes after a finish without an answer stay, even if that finish held nothing new', () => {
  const visit = (drugs: string, TiWen: number) => ({ ...visitWith({ TiWen }), M: prescribed(drugs).M })
  const sent = visit('7: A5', 37)
  const { phone } = mergeVisit(sent, visit('7: A5 B1', 36), visit('7: A5 B1', 38), { sent })
  expect([drugsOf(phone), phone.S.TiWen]).toEqual(['7: A5 B1', 38])
})

test('drugs that the hospital does not have yet are checked again if it has a new one', () => {
  const checksOf = (hospital: string) =>
    mergeVisit(prescribed(hospital), prescribed('7: A5'), prescribed('7: A5 C1'))
      .phone.M.flatMap(one => one.YiShengJZMXList)
      .map(line => !!line.notes?.isUnchecked)
  expect(checksOf('7: A5 B1')).toEqual([false, false, true])
  expect(checksOf('7: A5')).toEqual([false, false])
})

test.each([
  ['A', 'A B', 'A C', 'A B C'],
  ['A B', 'B A', 'A B C', 'B A C'],
  ['A B', 'A B C', 'B A', 'B A C'],
  ['A B', 'A B C', 'A', 'A C'],
  ['', 'A', 'B', 'B A']
])('of the diagnoses %j the phone has made %j, the hospital %j: %j', (...row) => {
  const [before, phone, hospital, next] = row.map(text =>
    recordOf({ yiShengJZAList: text.split(' ').map(ZhenDuanID => ({ ZhenDuanID })) })
  )
  expect(mergeVisit(hospital, before, phone).phone.A).toEqual(next.A)
})

const visitWith = (S: Subjective) => recordOf({ yiShengJZS: S })

test.each([
  // A field, its value before, on the phone and at the hospital, and the result.
  ['TiWen', 36, 36, 38, 38],
  ['TiWen', 36, 37, 36, 37],
  ['TiWen', 36, 37, 38, 38],
  ['TiZhong', 605, 605, '', ''],
  ['ZhuSu', '咳嗽', '咳嗽三天', '咳嗽，发热', '咳嗽，发热\n咳嗽三天'],
  ['ZhuSu', '7天后复诊', '7天后复诊；忌口', '3天后复诊', '3天后复诊\n忌口'],
  // Only the doctor's own change removes an allergy.
  ['GuoMinShi', '青霉素', '无', '青霉素', '无'],
  ['GuoMinShi', '青霉素', '青霉素', '无', '青霉素'],
  ['GuoMinShi', '青霉素', '青霉素', '磺胺', '青霉素、磺胺'],
  ['GuoMinShi', '', '无', '磺胺', '磺胺']
])('%s was %j, is %j on the phone and %j at the hospital: %j', (field, ...values) => {
  const [before, phone, hospital, next] = values.map(value => visitWith({ [field]: value }))
  expect(mergeVisit(hospital, before, phone).phone.S).toMatchObject(next.S)
})

test('the two values of a blood pressure are merged as one measurement', () => {
  const [before, phone, hospital] = [
    [130, 80],
    [150, 80],
    [130, 95]
  ].map(([ShouSuoYa, ShuZhangYa]) => visitWith({ ShouSuoYa, ShuZhangYa }))
  expect(mergeVisit(hospital, before, phone).phone.S).toMatchObject(hospital.S)
})

test("a repeat visit keeps the earlier one's texts beside the patient's own words, and every allergy", () => {
  const report = { JiWangShi: '哮喘', JiaZuShi: '糖尿病', GuoMinShi: '青霉素' }
  const earlier = visitWith({ ZhuSu: '续方', JiWangShi: '胃炎', GuoMinShi: '磺胺' })
  const { phone, before } = mergeVisit(visitWith({ ...report, TiWen: 38 }), earlier, earlier, repeat, report)
  expect(phone.S).toMatchObject({ ZhuSu: '续方', JiWangShi: '胃炎', JiaZuShi: '糖尿病', TiWen: 38 })
  expect([phone.S.GuoMinShi, before.S.GuoMinShi]).toEqual(['磺胺、青霉素', '青霉素'])
})

test('a deleted allergy of the earlier visit comes back if a computer notes it', () => {
  const [earlier, phone] = [visitWith({ GuoMinShi: '磺胺' }), visitWith({ GuoMinShi: '无' })]
  const next = (hospital: Subjective) =>
    mergeVisit(visitWith(hospital), earlier, phone, repeat).phone.S.GuoMinShi
  expect([next({}), next({ GuoMinShi: '磺胺' })]).toEqual(['无', '磺胺'])
})

const labs = (...names: string[]) => names.map(YiLiaoXH => ({ JianYanList: [{ YiLiaoXH }] }))

test('labs are merged one by one, exams as a whole', () => {
  const orders = (yiShengJZE: OrdersSectionRecord) => recordOf({ yiShengJZE })
  const exams = (...ids: number[]) => ({ JianChaD: { JianChaList: ids.map(XiangMuID => ({ XiangMuID })) } })
  const before = orders({ JianYanDList: labs('1', '2') })
  const phone = orders({ ...exams(1), JianYanDList: labs('1', '2', '3') })
  const next = (hospital: OrdersSectionRecord) => mergeVisit(orders(hospital), before, phone).phone.E
  expect(next({ JianYanDList: labs('2', '4') })).toMatchObject({
    ...exams(1),
    JianYanDList: labs('2', '4', '3')
  })
  expect(next(exams(2))).toMatchObject({ ...exams(2), JianYanDList: labs('3') })
})

test('an exam that the doctor has added stays when another one is paid for or refunded', () => {
  const orders = (...JianChaList: ExamOrderItem[]) => recordOf({ yiShengJZE: { JianChaD: { JianChaList } } })
  const [one, two, paid] = [{ XiangMuID: 1 }, { XiangMuID: 2 }, { XiangMuID: 1, ShouFeiSB: 1 }]
  const next = (...phone: ExamOrderItem[]) =>
    mergeVisit(orders(paid), orders(one), orders(...phone)).phone.E.JianChaD
  expect(next(one, two)).toMatchObject({ JianChaList: [paid, two] })
  expect(next({ ...one, BingShiSM: '咳嗽' }, two)).toMatchObject({ JianChaList: [paid, two] })
  expect(next(two)).toMatchObject({ JianChaList: [paid, two], isOutdated: true })
  const refunded = mergeVisit(orders({ ...one, ShouFeiSB: 0 }), orders(paid), orders(paid, two)).phone.E
  expect(refunded.JianChaD).toMatchObject({ JianChaList: [{ ShouFeiSB: 0 }, two] })
  // A computer may order the same exam for two parts of the body.
  const [head, chest] = ['头部', '胸部'].map(BuWeiMC => ({ XiangMuID: 1, BuWeiMC }))
  const hospital = [{ ...head, ShouFeiSB: 1 }, chest]
  for (const more of [[], [two]]) {
    const { phone } = mergeVisit(orders(...hospital), orders(head, chest), orders(head, chest, ...more))
    expect(phone.E.JianChaD).toMatchObject({ JianChaList: [...hospital, ...more] })
  }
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
] as const)('a single changed choice in %s is a difference, and is shown: %j, %j', (name, first, second) => {
  const [one, other] = [tidied(recordOf(first)), tidied(recordOf(second))]
  expect(differences(one, other)).toEqual([name])
  expect(describeChanges(name, one[name], other[name])).toMatch(/已去掉|原为/)
})

test('the doctor is told what has come, what has gone and what it was before', () => {
  const [one, other] = [prescribed('7: A5 B1 C1'), prescribed('7: A2 B1 D1')]
  expect(describeChanges('M', one.M, other.M)).toBe('A 每次5（原为每次2）\n新增：C 每次1\n已去掉：D 每次1')
  expect(describeChanges('S', { TiWen: 38, GuoMinShi: '磺胺' }, { TiWen: 36, ZhuSu: '咳嗽' })).toBe(
    '过敏史：磺胺；主诉：未填（原为咳嗽）；体温(℃)：38（原为36）'
  )
  const [flu, asthma] = [{ ZhenDuanMC: '流感' }, { ZhenDuanMC: '哮喘' }]
  expect(describeChanges('A', [asthma, flu], [flu, asthma])).toBe('主要诊断：哮喘（原为流感）')
  expect(describeChanges('A', [{ ...flu, ZuoFeiBZ: 1 }, asthma], [flu, asthma])).toBe('已去掉：流感')
  expect(describeChanges('A', [flu, {}], [])).toBe('新增：流感')
})

test.each([
  // The section by now, on the phone, as the phone had read it, and what the doctor is told.
  [
    '7$: A5 B1',
    '7: A2 C1',
    '7: A5 B1',
    ['A 每次5（已收费，未能改为每次2）', '已收费，未能去掉：B 每次1', '未能加入：C 每次1']
  ],
  [
    '8: A9 | 7$: A5',
    '7: A2 | 8: A3',
    '7: A5 | 8: A3',
    ['A 每次9（原为每次3）', 'A 每次5（已收费，未能改为每次2）']
  ],
  // Sent without an answer, the prescription has got its number and been paid for since.
  ['9$: A5', ': A2', ': A5', ['A 每次5（已收费，未能改为每次2）']],
  ['8: B1 | 7: A4', '8: B1', '8: B1 | 7: A5', ['未能去掉：A 每次4（原为每次5）']],
  ['8: B1 | 9: B1', '8: B1', '8: B1', ['新增：B']],
  ['8: B1 | 9$: N+C1', '8: B1', '8: B1 | 7: N+A1', ['新增：氯化钠', '新增：C', '现为同组']]
])(
  'the doctor is told whether the hospital has changed something or kept it: %s, %s',
  (...[now, phone, read, told]) => {
    const [section, before, known] = [now, phone, read].map(text => tidied(prescribed(text)).M)
    const lines = describeChanges('M', section, before, known).split('\n')
    expect(lines).toEqual(told.map(text => expect.stringContaining(text)))
  }
)

test('the doctor is told that a lab test was paid for before it could be made urgent', () => {
  const [now, phone, read] = [{ ShouFeiSB: 1 }, { ShiFouJZ: 1 }, {}].map(
    choice => recordOf(lab({ YiLiaoMC: '血常规', ...choice })).E
  )
  expect(describeChanges('E', now, phone, read)).toBe('血常规（已收费，未能改为急诊）')
})

test.each([
  // Two bags as they are, as they were, and what the doctor is told.
  ['N+A1 N+B1', 'N+B1 N+A1', ['现为同组：盐水/静滴、A1', '现为同组：盐水/雾化、B1']],
  ['N+A2+B1 N+C1', 'N+A1 N+C1+B1', ['A 每次2', '现为同组：盐水/静滴、A、B1', '现为同组：盐水/雾化、C1']],
  ['N+A1 N+C2+B1', 'N+A1 N+C1+B1', ['C 每次2']],
  ['N+A1 N', 'N+A1 N+B1', ['已去掉：B']]
])(
  'the doctor is told of a drug that moves to another bag with the same solvent: %s, %s',
  (text, former, told) => {
    const [one, other] = [text, former].map(bags => {
      const visit = prescribed(`7: ${bags}`)
      for (const line of visit.M[0].YiShengJZMXList)
        if (line.YaoPinID === 'N')
          Object.assign(line, { YaoPinMC: '盐水', GeiYaoFSMC: line.ChuFangZH === 1 ? '静滴' : '雾化' })
      return tidied(visit)
    })
    const lines = describeChanges('M', one.M, other.M).split('\n')
    expect(lines).toEqual(told.map(text => expect.stringContaining(text)))
  }
)

test('fields that a hospital adds, and values that it writes in another way, are no difference', () => {
  const drugs = [
    { YaoPinID: 1, YaoPinJGID: 7, ChuFangZH: 7 },
    { YaoPinID: 2, ChuFangZH: 7, FuYiZID: 7, YiCiJL: '.5' }
  ]
  const written = recordOf({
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
  expect(differences(written, saved)).toEqual([])
  saved.M[0].YiShengJZMXList[1].YiCiJL = 5
  expect(differences(written, saved)).toEqual(['M'])
})
