import { expect, test } from 'vitest'
import type { ExamOrderItem, OrdersSectionRecord } from '@/script/rows/ordering'
import type { PrescriptionRecord, SubjectiveSection } from '@/script/rows/visit'
import { Random } from '../../../../../hospital/random'
import { findChangedSections, toComparable, findUnwrittenFields } from './compare'
import { mergeWithHospital } from './merge'
import { recordOf, type Draft } from './record'
import { describeChanges } from './words'

type Visit = Draft['phoneRecord']

/** Merges what the phone has made of the `previous` visit with what the hospital has by now. */
const mergeVisit = (
  hospital: Visit,
  previous: Visit,
  phone: Visit,
  draftFields: Partial<Draft> = {},
  selfReport = {}
) =>
  mergeWithHospital(
    { phoneRecord: phone, before: previous, unwritten: findUnwrittenFields(previous, {}), ...draftFields },
    hospital,
    selfReport
  )

/** For a repeat visit, of which the hospital has nothing yet. */
const repeatVisitFields = { unwritten: findUnwrittenFields(recordOf({}), {}) }

/**
 * "7: A5 B10+N1 | 8$: C2" are two prescriptions: 7 with A alone and B in a bag with saline, and 8, which is paid for.
 */
const visitWithDrugs = (text: string, prescriptionFields = {}) =>
  recordOf({
    yiShengJZMList: text.split(' | ').map(prescriptionText => {
      const [, ChuFangID, paidMark, groupsText] = /(\d*)(\$?): ?(.*)/.exec(prescriptionText)!
      const lines = groupsText.split(' ').flatMap((groupText, index) =>
        groupText.split('+').map(([drug, ...dose]) => ({
          YaoPinID: drug,
          YaoPinMC: drug === 'N' ? '氯化钠注射液(0.9%)' : drug,
          YiCiJL: dose.join(''),
          ChuFangZH: index + 1,
          YiShengJZMXID: ChuFangID && `${ChuFangID}-${index}-${drug}`
        }))
      )
      return {
        ChuFangID,
        ChuFangLX: 1,
        ShouFeiSB: paidMark && 1,
        YiShengJZMXList: groupsText ? lines : [],
        ...prescriptionFields
      }
    })
  })

const textOf = (list?: PrescriptionRecord[]) =>
  list
    ?.map(({ ChuFangID, ShouFeiSB, YiShengJZMXList }) =>
      YiShengJZMXList.reduce(
        (text, { YaoPinID, YiCiJL, ChuFangZH }, index, lines) => {
          const isTogether = index > 0 && ChuFangZH === lines[index - 1].ChuFangZH
          return `${text}${isTogether ? '+' : ' '}${YaoPinID}${YiCiJL}`
        },
        `${ChuFangID}${ShouFeiSB ? '$' : ''}:`
      )
    )
    .join(' | ')

const drugsTextOf = ({ M }: Visit) =>
  textOf(M.filter(prescription => prescription.YiShengJZMXList.length)) || ':'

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
  ['stopped here, the paid one changed there', '7$: A5 | 8: A5', '7$: A5', '7$: A2 | 8: A5', '7$: A2'],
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
  // Two prescriptions or infusion groups were put into one on the phone: no drug is lost or doubled.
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
])(
  'drugs, %s: of %s the phone has made %s, the hospital %s: %s',
  (_, previousDrugs, phoneDrugs, hospitalDrugs, expectedDrugs) => {
    const result = mergeVisit(
      visitWithDrugs(hospitalDrugs),
      visitWithDrugs(previousDrugs),
      visitWithDrugs(phoneDrugs)
    )
    expect(drugsTextOf(result.phoneRecord)).toBe(expectedDrugs)
  }
)

test('several prescriptions of a drug are each sent as intended, whatever is paid for and refunded', () => {
  const random = new Random('payments')
  for (let round = 0; round < 500; round++) {
    // All doses differ, so that each can be recognised.
    const prescriptions = [1, 2, 3]
      .slice(random.integer(0, 2))
      .map(id => ({ id, isPaid: random.chance(0.3) }))
    const hospitalVisit = () =>
      visitWithDrugs(prescriptions.map(({ id, isPaid }) => `${id}${isPaid ? '$' : ''}: A${id}`).join(' | '))
    const intendedDrugs = new Map(prescriptions.map(({ id }) => [id, `A${id}`]))
    let draft: Draft = {
      phoneRecord: hospitalVisit(),
      before: hospitalVisit(),
      unwritten: findUnwrittenFields(hospitalVisit(), {})
    }
    const steps = [drugsTextOf(draft.phoneRecord)]
    for (const dose of [7, 8, 9]) {
      const prescription = random.pick(prescriptions)
      const [currentDrug, newDrug] = [intendedDrugs.get(prescription.id), random.pick(['', `A${dose}`])]
      let phoneDrugs = drugsTextOf(draft.phoneRecord)
      if (random.chance(0.3)) {
        phoneDrugs += ` | : B${dose}`
        intendedDrugs.set(dose, `B${dose}`)
      } else if (currentDrug && !prescription.isPaid) {
        phoneDrugs = phoneDrugs.replace(currentDrug, newDrug)
        intendedDrugs.set(prescription.id, newDrug)
      }
      const changedPrescription = random.pick(prescriptions)
      changedPrescription.isPaid = !changedPrescription.isPaid
      for (const { id, isPaid } of prescriptions) if (isPaid) intendedDrugs.set(id, `A${id}`)
      draft = mergeWithHospital({ ...draft, phoneRecord: visitWithDrugs(phoneDrugs) }, hospitalVisit(), {})
      steps.push(phoneDrugs, drugsTextOf(hospitalVisit()), drugsTextOf(draft.phoneRecord))
      const expectedDrugs = [...intendedDrugs.values()].filter(Boolean).toSorted()
      expect(
        drugsTextOf(draft.phoneRecord)
          .match(/[AB]\d/g)
          ?.toSorted() ?? [],
        steps.join('\n')
      ).toEqual(expectedDrugs)
    }
  }
})

test.each([
  // What a repeat visit took over, what the phone and the hospital have made of it, and the result.
  ['stopped there, added here', ': A5 B80', ': A5 B80 C10', '7: A5', '7: A5 | : C10'],
  ['another drug there', ': A5 | : B80', ': A5 | : B80', '7: C1', '7: C1'],
  ['stopped here', ': A5 B80', ': A5', '7: A5 B80', '7: A5'],
  ['nothing written there', ': A5 B80', ': A5 C10', ':', ': A5 C10']
])(
  'a repeat visit, %s: of %s the phone has made %s, the hospital %s: %s',
  (_, earlierDrugs, phoneDrugs, hospitalDrugs, expectedDrugs) => {
    const hospitalVisit = { ...visitWithDrugs(hospitalDrugs), O: { TiZheng: '咽红' } }
    const result = mergeVisit(
      hospitalVisit,
      visitWithDrugs(earlierDrugs),
      visitWithDrugs(phoneDrugs),
      repeatVisitFields
    )
    expect([drugsTextOf(result.phoneRecord), result.phoneRecord.O.TiZheng]).toEqual([expectedDrugs, '咽红'])
  }
)

test('a repeat visit, round by round: what a computer has stopped or deleted does not come back', () => {
  const earlierVisit = visitWithDrugs(': A5 B80 C1')
  let draft: Draft = { phoneRecord: earlierVisit, before: earlierVisit, ...repeatVisitFields }
  for (const [hospitalDrugs, expectedDrugs] of [
    [':', ': A5 B80 C1'],
    ['7: A5 C1', '7: A5 C1'],
    ['7: A5', '7: A5'],
    [':', ':'],
    ['8: B80', '8: B80']
  ]) {
    draft = mergeWithHospital(draft, visitWithDrugs(hospitalDrugs), {})
    expect(drugsTextOf(draft.phoneRecord)).toBe(expectedDrugs)
  }
})

/** A finished visit always has a diagnosis. */
const finishedVisit = (drugs: string, prescriptionFields = {}) => ({
  ...visitWithDrugs(drugs, prescriptionFields),
  A: [{ ZhenDuanID: 1 }]
})

test.each([
  // What a finish without an answer has sent, what the phone and the hospital have by now, and the result.
  ['it has counted', ': A5 B2', ': A5 B2', '7: A5 B2', '7: A5 B2'],
  ['stopped since', ': A5 B2', ': A5', '7: A5 B2', '7: A5'],
  ['all stopped since', ': A5 B2', ':', '7: A5 B2', ':'],
  ['another dose since', ': A5 B2', ': A5 B3', '7: A5 B2', '7: A5 | : B3'],
  ['stopped here, changed there', ': A5 B2', ': A5', '7: A7 B2', '7: A7'],
  ['stopped there', ': A5 B2', ': A5 B2', '7: A5', '7: A5']
])('a finish without an answer, %s: %s was sent, the phone has %s, the hospital %s: %s', (...row) => {
  const [, sentDrugs, phoneDrugs, hospitalDrugs, expectedDrugs] = row
  const result = mergeVisit(finishedVisit(hospitalDrugs), visitWithDrugs(':'), finishedVisit(phoneDrugs), {
    sent: finishedVisit(sentDrugs)
  })
  expect(drugsTextOf(result.phoneRecord)).toBe(expectedDrugs)
})

test.each([
  [':', ': A5 B2'],
  ['7: C1', '7: C1 | : A5 B2']
])('a finish that may not have arrived removes no drugs: the hospital has %s, the result is %s', (...row) => {
  const [hospitalDrugs, expectedDrugs] = row
  const sentVisit = finishedVisit(': A5 B2')
  for (const hospitalVisit of [visitWithDrugs(hospitalDrugs), finishedVisit(hospitalDrugs)])
    expect(
      drugsTextOf(mergeVisit(hospitalVisit, visitWithDrugs(':'), sentVisit, { sent: sentVisit }).phoneRecord)
    ).toBe(expectedDrugs)
})

test('drugs that were sent stay if the hospital has none, even if the note sent with them has arrived', () => {
  const P = { ChuLiYJ: '多饮水' }
  const [sentVisit, hospitalVisit, laterVisit] = [': A5', ':', '7: B80'].map(drugs => ({
    ...finishedVisit(drugs),
    P
  }))
  const draft = mergeVisit(hospitalVisit, visitWithDrugs(': A5 B80'), sentVisit, {
    ...repeatVisitFields,
    sent: sentVisit
  })
  expect(drugsTextOf(draft.phoneRecord)).toBe(': A5')
  // A drug that was stopped on the phone counts as new if a computer prescribes it later.
  expect(drugsTextOf(mergeWithHospital(draft, laterVisit, {}).phoneRecord)).toBe('7: B80 | : A5')
})

test('two herbal prescriptions with one herb in common stay separate', () => {
  const herbalVisit = (ZhongYaoTS: number, text: string) => visitWithDrugs(text, { ChuFangLX: 4, ZhongYaoTS })
  const [previousVisit, hospitalVisit] = [7, 14].map(doseCount => herbalVisit(doseCount, '7: A15 B6 D9'))
  const phoneVisit = { ...previousVisit, M: [...previousVisit.M, ...herbalVisit(5, ': C10 B6 F9').M] }
  const { M } = mergeVisit(hospitalVisit, previousVisit, phoneVisit).phoneRecord
  expect(M.map(one => [textOf([one]), one.ZhongYaoTS])).toEqual([
    ['7: A15+B6+D9', 14],
    [': C10+B6+F9', 5]
  ])
})

test('changes after a finish without an answer stay, even if that finish held nothing new', () => {
  const visitOf = (drugs: string, TiWen: number) => ({
    ...visitWithSubjective({ TiWen }),
    M: visitWithDrugs(drugs).M
  })
  const sentVisit = visitOf('7: A5', 37)
  const { phoneRecord: phone } = mergeVisit(sentVisit, visitOf('7: A5 B1', 36), visitOf('7: A5 B1', 38), {
    sent: sentVisit
  })
  expect([drugsTextOf(phone), phone.S.TiWen]).toEqual(['7: A5 B1', 38])
})

test('drugs that the hospital does not have yet are checked again if it has a new one', () => {
  const uncheckedMarksOf = (hospitalDrugs: string) =>
    mergeVisit(visitWithDrugs(hospitalDrugs), visitWithDrugs('7: A5'), visitWithDrugs('7: A5 C1'))
      .phoneRecord.M.flatMap(prescription => prescription.YiShengJZMXList)
      .map(line => !!line.notes?.isUnchecked)
  expect(uncheckedMarksOf('7: A5 B1')).toEqual([false, false, true])
  expect(uncheckedMarksOf('7: A5')).toEqual([false, false])
})

test.each([
  ['A', 'A B', 'A C', 'A B C'],
  ['A B', 'B A', 'A B C', 'B A C'],
  ['A B', 'A B C', 'B A', 'B A C'],
  ['A B', 'A B C', 'A', 'A C'],
  ['', 'A', 'B', 'B A']
])('of the diagnoses %j the phone has made %j, the hospital %j: %j', (...row) => {
  const [previousVisit, phoneVisit, hospitalVisit, expectedVisit] = row.map(text =>
    recordOf({ yiShengJZAList: text.split(' ').map(ZhenDuanID => ({ ZhenDuanID })) })
  )
  expect(mergeVisit(hospitalVisit, previousVisit, phoneVisit).phoneRecord.A).toEqual(expectedVisit.A)
})

const visitWithSubjective = (S: SubjectiveSection) => recordOf({ yiShengJZS: S })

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
  const [previousVisit, phoneVisit, hospitalVisit, expectedVisit] = values.map(value =>
    visitWithSubjective({ [field]: value })
  )
  expect(mergeVisit(hospitalVisit, previousVisit, phoneVisit).phoneRecord.S).toMatchObject(expectedVisit.S)
})

test('the two values of a blood pressure are merged as one measurement', () => {
  const [previousVisit, phoneVisit, hospitalVisit] = [
    [130, 80],
    [150, 80],
    [130, 95]
  ].map(([ShouSuoYa, ShuZhangYa]) => visitWithSubjective({ ShouSuoYa, ShuZhangYa }))
  expect(mergeVisit(hospitalVisit, previousVisit, phoneVisit).phoneRecord.S).toMatchObject(hospitalVisit.S)
})

test("a repeat visit keeps the earlier one's texts beside the patient's own words, and every allergy", () => {
  const selfReport = { JiWangShi: '哮喘', JiaZuShi: '糖尿病', GuoMinShi: '青霉素' }
  const earlierVisit = visitWithSubjective({ ZhuSu: '续方', JiWangShi: '胃炎', GuoMinShi: '磺胺' })
  const { phoneRecord: phone, before } = mergeVisit(
    visitWithSubjective({ ...selfReport, TiWen: 38 }),
    earlierVisit,
    earlierVisit,
    repeatVisitFields,
    selfReport
  )
  expect(phone.S).toMatchObject({ ZhuSu: '续方', JiWangShi: '胃炎', JiaZuShi: '糖尿病', TiWen: 38 })
  expect([phone.S.GuoMinShi, before.S.GuoMinShi]).toEqual(['磺胺、青霉素', '青霉素'])
})

test('a deleted allergy of the earlier visit comes back if a computer notes it', () => {
  const [earlierVisit, phoneVisit] = [
    visitWithSubjective({ GuoMinShi: '磺胺' }),
    visitWithSubjective({ GuoMinShi: '无' })
  ]
  const mergedAllergies = (hospitalSubjective: SubjectiveSection) =>
    mergeVisit(visitWithSubjective(hospitalSubjective), earlierVisit, phoneVisit, repeatVisitFields)
      .phoneRecord.S.GuoMinShi
  expect([mergedAllergies({}), mergedAllergies({ GuoMinShi: '磺胺' })]).toEqual(['无', '磺胺'])
})

const labOrders = (...names: string[]) => names.map(YiLiaoXH => ({ JianYanList: [{ YiLiaoXH }] }))

test('labs are merged one by one, exams as a whole', () => {
  const visitWithOrders = (yiShengJZE: OrdersSectionRecord) => recordOf({ yiShengJZE })
  const examOrder = (...ids: number[]) => ({
    JianChaD: { JianChaList: ids.map(XiangMuID => ({ XiangMuID })) }
  })
  const previousVisit = visitWithOrders({ JianYanDList: labOrders('1', '2') })
  const phoneVisit = visitWithOrders({ ...examOrder(1), JianYanDList: labOrders('1', '2', '3') })
  const mergedOrders = (hospitalOrders: OrdersSectionRecord) =>
    mergeVisit(visitWithOrders(hospitalOrders), previousVisit, phoneVisit).phoneRecord.E
  expect(mergedOrders({ JianYanDList: labOrders('2', '4') })).toMatchObject({
    ...examOrder(1),
    JianYanDList: labOrders('2', '4', '3')
  })
  expect(mergedOrders(examOrder(2))).toMatchObject({ ...examOrder(2), JianYanDList: labOrders('3') })
})

test('an exam that the doctor has added stays when another one is paid for or refunded', () => {
  const visitWithExams = (...JianChaList: ExamOrderItem[]) =>
    recordOf({ yiShengJZE: { JianChaD: { JianChaList } } })
  const [firstExam, secondExam, paidExam] = [
    { XiangMuID: 1 },
    { XiangMuID: 2 },
    { XiangMuID: 1, ShouFeiSB: 1 }
  ]
  const mergedExams = (...phoneExams: ExamOrderItem[]) =>
    mergeVisit(visitWithExams(paidExam), visitWithExams(firstExam), visitWithExams(...phoneExams)).phoneRecord
      .E.JianChaD
  expect(mergedExams(firstExam, secondExam)).toMatchObject({ JianChaList: [paidExam, secondExam] })
  expect(mergedExams({ ...firstExam, BingShiSM: '咳嗽' }, secondExam)).toMatchObject({
    JianChaList: [paidExam, secondExam]
  })
  expect(mergedExams(secondExam)).toMatchObject({ JianChaList: [paidExam, secondExam], isOutdated: true })
  const refundedOrders = mergeVisit(
    visitWithExams({ ...firstExam, ShouFeiSB: 0 }),
    visitWithExams(paidExam),
    visitWithExams(paidExam, secondExam)
  ).phoneRecord.E
  expect(refundedOrders.JianChaD).toMatchObject({ JianChaList: [{ ShouFeiSB: 0 }, secondExam] })
  // A computer may order the same exam for two parts of the body.
  const [head, chest] = ['头部', '胸部'].map(BuWeiMC => ({ XiangMuID: 1, BuWeiMC }))
  const hospitalExams = [{ ...head, ShouFeiSB: 1 }, chest]
  for (const addedExams of [[], [secondExam]]) {
    const { phoneRecord: phone } = mergeVisit(
      visitWithExams(...hospitalExams),
      visitWithExams(head, chest),
      visitWithExams(head, chest, ...addedExams)
    )
    expect(phone.E.JianChaD).toMatchObject({ JianChaList: [...hospitalExams, ...addedExams] })
  }
})

const rowWithHerbs = (choice: object) => ({
  yiShengJZMList: [{ ChuFangLX: 4, ZhongYaoTS: 7, ...choice, YiShengJZMXList: [{ YaoPinID: 8 }] }]
})
const rowWithInfusion = (choice: object) => ({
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
const rowWithExam = (choice: object) => ({
  yiShengJZE: { JianChaD: { ...choice, JianChaList: [{ XiangMuID: 3 }] } }
})
const rowWithLab = (choice: object) => ({
  yiShengJZE: { JianYanDList: [{ JianYanList: [{ YiLiaoXH: 1, ...choice }] }] }
})
const rowWithTreatment = (ShuLiang: number) => ({
  yiShengJZE: { ZhiLiaoDList: [{ ZhiLiaoList: [{ YiLiaoXH: 2, ShuLiang }] }] }
})

test.each([
  [
    'M',
    rowWithHerbs({ ChuFangLB: '1', ChuFangLBMC: '普通处方' }),
    rowWithHerbs({ ChuFangLB: '2', ChuFangLBMC: '急诊处方' })
  ],
  ['M', rowWithHerbs({ DaiJianBZ: '1' }), rowWithHerbs({ DaiJianBZ: '0' })],
  [
    'M',
    rowWithHerbs({ YaoPinTSFFID: 1, YaoPinTSFFMC: '水煎服' }),
    rowWithHerbs({ YaoPinTSFFID: 2, YaoPinTSFFMC: '外用' })
  ],
  [
    'M',
    rowWithInfusion({ YaoPinJGID: 3, YaoPinGG: '1g' }),
    rowWithInfusion({ YaoPinJGID: 4, YaoPinGG: '1.5g' })
  ],
  ['M', rowWithInfusion({ ZhuSheCS: 3 }), rowWithInfusion({ ZhuSheCS: 6 })],
  ['M', rowWithInfusion({ ChuFangZH: 1 }), rowWithInfusion({ ChuFangZH: 2 })],
  ['E', rowWithExam({ JiaoPianF: null }), rowWithExam({ JiaoPianF: '0' })],
  ['E', rowWithLab({ ZiFuBL: null }), rowWithLab({ ZiFuBL: 0 })],
  ['E', rowWithLab({ YangBenLX: 1, YangBenLXMC: '血清' }), rowWithLab({ YangBenLX: 2, YangBenLXMC: '全血' })],
  ['E', rowWithTreatment(3), rowWithTreatment(30)]
] as const)(
  'a single changed choice in %s is a difference, and is shown: %j, %j',
  (name, firstRow, secondRow) => {
    const [firstVisit, secondVisit] = [toComparable(recordOf(firstRow)), toComparable(recordOf(secondRow))]
    expect(findChangedSections(firstVisit, secondVisit)).toEqual([name])
    expect(describeChanges(name, firstVisit[name], secondVisit[name])).toMatch(/已去掉|原为/)
  }
)

test('a diagnosis that is only described stays when phone and hospital have both added one', () => {
  const visitWith = (...yiShengJZAList: object[]) => recordOf({ yiShengJZAList })
  const pressure = { ZhenDuanID: 1, ZhenDuanMC: '高血压' }
  for (const fields of [
    { ZhenDuanID: '', ZhenDuanMC: '' },
    { ZhenDuanID: 0, ZhenDuanMC: ' ' }
  ]) {
    const [dizziness, chestPain] = ['头晕待查', '胸痛待查'].map(ZhenDuanSM => ({ ...fields, ZhenDuanSM }))
    const { phoneRecord } = mergeVisit(
      visitWith(pressure, dizziness),
      visitWith(pressure),
      visitWith(pressure, chestPain)
    )
    expect(phoneRecord.A).toHaveLength(3)
  }
})

test('the doctor is told what has come, what has gone and what it was before', () => {
  const [currentVisit, previousVisit] = [visitWithDrugs('7: A5 B1 C1'), visitWithDrugs('7: A2 B1 D1')]
  expect(describeChanges('M', currentVisit.M, previousVisit.M)).toBe(
    'A 每次5（原为每次2）\n新增：C 每次1\n已去掉：D 每次1'
  )
  expect(describeChanges('S', { TiWen: 38, GuoMinShi: '磺胺' }, { TiWen: 36, ZhuSu: '咳嗽' })).toBe(
    '过敏史：磺胺；主诉：未填（原为咳嗽）；体温(℃)：38（原为36）'
  )
  const [flu, asthma] = [{ ZhenDuanMC: '流感' }, { ZhenDuanMC: '哮喘' }]
  expect(describeChanges('A', [asthma, flu], [flu, asthma])).toBe('主要诊断：哮喘（原为流感）')
  expect(describeChanges('A', [{ ...flu, ZuoFeiBZ: 1 }, asthma], [flu, asthma])).toBe('已去掉：流感')
  expect(describeChanges('A', [flu, {}], [])).toBe('新增：流感')
})

test.each([
  // The section by now, on the phone, as the phone had last sent or read it, and what the doctor is told.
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
  (...[currentDrugs, phoneDrugs, lastSentOrReadDrugs, expectedTexts]) => {
    const [section, phoneSection, lastSentOrReadSection] = [
      currentDrugs,
      phoneDrugs,
      lastSentOrReadDrugs
    ].map(text => toComparable(visitWithDrugs(text)).M)
    const lines = describeChanges('M', section, phoneSection, lastSentOrReadSection).split('\n')
    expect(lines).toEqual(expectedTexts.map(text => expect.stringContaining(text)))
  }
)

test('the doctor is told that a lab test was paid for before it could be made urgent', () => {
  const [currentOrders, phoneOrders, lastSentOrReadOrders] = [{ ShouFeiSB: 1 }, { ShiFouJZ: 1 }, {}].map(
    choice => recordOf(rowWithLab({ YiLiaoMC: '血常规', ...choice })).E
  )
  expect(describeChanges('E', currentOrders, phoneOrders, lastSentOrReadOrders)).toBe(
    '血常规（已收费，未能改为急诊）'
  )
})

test.each([
  // Two infusion groups as they are, as they were, and what the doctor is told.
  ['N+A1 N+B1', 'N+B1 N+A1', ['现为同组：盐水/静滴、A1', '现为同组：盐水/雾化、B1']],
  ['N+A2+B1 N+C1', 'N+A1 N+C1+B1', ['A 每次2', '现为同组：盐水/静滴、A、B1', '现为同组：盐水/雾化、C1']],
  ['N+A1 N+C2+B1', 'N+A1 N+C1+B1', ['C 每次2']],
  ['N+A1 N', 'N+A1 N+B1', ['已去掉：B']]
])(
  'the doctor is told of a drug that moves to another bag with the same solvent: %s, %s',
  (currentGroups, previousGroups, expectedTexts) => {
    const [currentVisit, previousVisit] = [currentGroups, previousGroups].map(groupsText => {
      const visit = visitWithDrugs(`7: ${groupsText}`)
      for (const line of visit.M[0].YiShengJZMXList)
        if (line.YaoPinID === 'N')
          Object.assign(line, { YaoPinMC: '盐水', GeiYaoFSMC: line.ChuFangZH === 1 ? '静滴' : '雾化' })
      return toComparable(visit)
    })
    const lines = describeChanges('M', currentVisit.M, previousVisit.M).split('\n')
    expect(lines).toEqual(expectedTexts.map(text => expect.stringContaining(text)))
  }
)

test('fields that a hospital adds, and values that it writes in another way, are no difference', () => {
  const drugs = [
    { YaoPinID: 1, YaoPinJGID: 7, ChuFangZH: 7 },
    { YaoPinID: 2, ChuFangZH: 7, FuYiZID: 7, YiCiJL: '.5' }
  ]
  const phoneVisit = recordOf({
    yiShengJZS: { TiWen: '36.50', GuoMinShi: '' },
    yiShengJZMList: [{ YiShengZT: '0', YiShengJZMXList: drugs }],
    yiShengJZE: { JianChaD: '' }
  })
  const hospitalVisit = recordOf({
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
  expect(findChangedSections(phoneVisit, hospitalVisit)).toEqual([])
  hospitalVisit.M[0].YiShengJZMXList[1].YiCiJL = 5
  expect(findChangedSections(phoneVisit, hospitalVisit)).toEqual(['M'])
})
