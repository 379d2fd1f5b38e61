import { cardsOf, examOrderOf, withSums } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { eachSection, type Section } from '@/kit/visit/visitSections'
import { asText, is } from '@/script/loose'
import type { ExamOrder, OrdersSectionRecord } from '@/script/rows/ordering'
import type {
  ClinicVisitRecord,
  Diagnosis,
  PrescriptionRecord,
  Subjective,
  VisitDetailRow
} from '@/script/rows/visit'
import { allergiesIn, missingAllergies } from '../../parts/allergies'
import { linesOf, validLines } from '../../parts/prescription'
import {
  adopted,
  differences,
  eachVersion,
  filled,
  isBlank,
  isSame,
  isSameField,
  tidied,
  written,
  type Versions
} from './compare'
import { knownNow, withoutTakenOut } from './known'
import { mergedOrders, type Choice } from './mergeOrders'
import { mergeRules } from './mergeRules'
import { recordOf, type Draft } from './record'

/** Of one measurement. */
const pressure = ['ShouSuoYa', 'ShuZhangYa']

/** The hospital's record with the fields that the phone has changed since `before`, but a list as the phone has it. */
function withOwnFields<T extends object>({ phone, hospital, before }: Versions<T>): T {
  if (Array.isArray(phone)) return adopted(phone, hospital)
  const isChanged = (field: string) => !isSameField(field, phone, before)
  const own = written.filter(field =>
    pressure.includes(field) ? pressure.some(isChanged) : isChanged(field)
  )
  return {
    ...hospital,
    ...Object.fromEntries((own as (keyof T)[]).map(field => [field, adopted(phone[field], hospital[field])]))
  }
}

function mergedFields<T extends object>(versions: Versions<T>, { winner }: Choice): T {
  const next = withOwnFields(versions)
  return winner === 'phone' ? next : withOwnFields({ ...versions, phone: versions.hospital, hospital: next })
}

/** Allergies that the phone has only added stay, beside those that the hospital has added. */
function allAllergies(versions: Versions<Subjective>): Subjective {
  const { phone, hospital, before } = eachVersion(versions, ({ GuoMinShi }) => asText(GuoMinShi).trim())
  const isLonger = (text: string) =>
    !is(text, '', before) && !/[无未否不没]/.test(text) && !missingAllergies(before, text).length
  if (!isLonger(phone)) return {}
  if (is(hospital, before)) return { GuoMinShi: phone }
  return isLonger(hospital) ? { GuoMinShi: allergiesIn(hospital, phone) } : {}
}

/** One by one, unless it is in question which of them is the main one. */
function mergedDiagnoses(versions: Versions<Diagnosis[]>, choice: Choice): Diagnosis[] {
  const main = eachVersion(versions, ([first]) => asText(first?.ZhenDuanID))
  if (main.before && is(main.before, main.phone) && is(main.before, main.hospital))
    return mergedOrders(mergeRules.diagnoses, versions, choice)
  return choice.winner === 'phone' ? withOwnFields(versions) : versions.hospital
}

/** All exams are one order, with one film fee. */
function mergedExams(versions: Versions<OrdersSectionRecord>, choice: Choice): ExamOrder | '' {
  const exams = eachVersion(versions, examOrderOf)
  const lists = eachVersion(exams, order => (order ? [order] : []))
  const [merged] = mergedOrders(mergeRules.exams, lists, choice)
  if (!merged) return ''
  const film = eachVersion(exams, order => ({ JiaoPianF: order?.JiaoPianF }))
  const order = { ...merged, ...(exams.phone && exams.hospital && mergedFields(film, choice)) }
  // Only the hospital can price what is new to both.
  const priced = [exams.hospital, exams.phone].find(one => isSame(one, order))
  return priced ? { ...priced, JianChaList: order.JianChaList } : { ...order, isOutdated: true }
}

function mergedItems(versions: Versions<OrdersSectionRecord>, choice: Choice): OrdersSectionRecord {
  const labs = eachVersion(versions, record => record.JianYanDList || [])
  const treatments = eachVersion(versions, record => record.ZhiLiaoDList || [])
  return withSums({
    ...versions.hospital,
    JianChaD: mergedExams(versions, choice),
    JianYanDList: mergedOrders(mergeRules.labs, labs, choice),
    ZhiLiaoDList: mergedOrders(mergeRules.treatments, treatments, choice)
  })
}

/** How a section is merged that phone and hospital have both changed. */
const mergers: {
  [S in Section]: (versions: Versions<ClinicVisitRecord[S]>, choice: Choice) => ClinicVisitRecord[S]
} = {
  S: mergedFields,
  O: mergedFields,
  A: mergedDiagnoses,
  P: mergedFields,
  M: (versions, choice) => mergedOrders(mergeRules.prescriptions, versions, choice),
  E: mergedItems
}

/** Drugs that the hospital doesn't have yet are checked again: beside them, something has changed. */
function unchecked(list: PrescriptionRecord[], hospital: PrescriptionRecord[]): PrescriptionRecord[] {
  const known = hospital.flatMap(linesOf).map(line => ({ ...line, ChuFangZH: 0 }))
  return list.map(prescription => ({
    ...prescription,
    YiShengJZMXList: linesOf(prescription).map(line =>
      known.some(one => isSame(one, { ...line, ChuFangZH: 0 }))
        ? line
        : { ...line, notes: { ...line.notes, isUnchecked: true } }
    )
  }))
}

/** Whether the hospital has anything new since `before`. S may be open there until the visit is saved. */
function hasNews(hospital: ClinicVisitRecord, before: ClinicVisitRecord): boolean {
  const S = { ...before.S, ...filled(hospital.S) }
  return differences({ ...hospital, S }, before).length > 0
}

/** Whether a doctor has written anything beside what the patient has `said`. */
export const saysMore = (row: VisitDetailRow, said: Subjective) =>
  hasNews(recordOf(row), recordOf({ yiShengJZS: said }))

const chargedIn = ({ M, E }: ClinicVisitRecord) =>
  [...M, ...cardsOf(E).flatMap(card => card.items)].filter(isCharged).length

/** With the allergies of both, where that needs no decision. */
function withAllergies({
  phone,
  hospital,
  before
}: Versions<ClinicVisitRecord>): Versions<ClinicVisitRecord> {
  const allergies = allAllergies({ phone: phone.S, hospital: hospital.S, before: before.S })
  const complete = (record: ClinicVisitRecord) => ({ ...record, S: { ...record.S, ...allergies } })
  return { phone: complete(phone), hospital: complete(hospital), before }
}

/** Whether the hospital still has all drugs under their numbers, and has written none anew. */
function keepsNumbers({ hospital, before }: Versions<PrescriptionRecord[]>) {
  const numbersIn = (list: PrescriptionRecord[]) =>
    list.flatMap(one => validLines(one).map(line => [one.ChuFangID, line.YiShengJZMXID].join()))
  const numbers = numbersIn(hospital)
  return numbersIn(before).every(number => numbers.includes(number))
}

/**
 * What the phone has changed, laid over the record that the hospital has by now. Where both have changed the same, the
 * hospital's stays: `both` has the doctor's version of such a section. `lost` names those in which the phone has changed
 * what has been paid for. `known` is the visit without the doctor's changes, as of now.
 */
export function merged(
  { phone, changed, before, known = before, sent }: Draft,
  hospital: ClinicVisitRecord,
  said: Subjective
) {
  const read = eachVersion({ phone, hospital, before: before ?? recordOf({}) }, tidied)
  const isUpdated = hasNews(read.hospital, read.before)
  // A finish that has counted leaves its traces, as the state of a prescription.
  const mayHaveCounted = before ? !!sent && JSON.stringify(hospital) !== JSON.stringify(before) : isUpdated
  // Where the hospital has what was sent, it has counted: whatever differs on the phone was changed since.
  const last = sent && tidied(sent)
  const hasCounted = (name: Section) => !!last && isSame(last[name], read.hospital[name])
  const latest = (record: ClinicVisitRecord) =>
    eachSection(<S extends Section>(name: S) => (hasCounted(name) ? last! : record)[name])
  const former = { ...read, before: latest(read.before) }
  const shared = known ? tidied(known) : read.before
  const base = {
    ...latest(shared),
    S: withoutTakenOut(latest(shared).S, former),
    // Orders are the doctor's own, who was asked about them; so are drugs once a finish has gone out.
    E: former.before.E,
    M: (mayHaveCounted ? former.before : shared).M
  }
  const next = knownNow(former, base, said)
  const versions = withAllergies({ phone: read.phone, hospital: next, before: base })
  const lost = new Set<Section>()
  const both: Partial<ClinicVisitRecord> = {}

  function settle<S extends Section>(name: S): ClinicVisitRecord[S] {
    const section = eachVersion(versions, record => record[name])
    const isUnsure = mayHaveCounted && (name === 'M' || name === 'E')
    // Else the phone's drugs would be prescribed beside what was written anew.
    const isNumbered = name !== 'M' || keepsNumbers(eachVersion(versions, ({ M }) => M))
    const isOnlyPhones = isSame(section.hospital, section.before) && !isUnsure && isNumbered
    const own = withOwnFields(section)
    const keepsPaid = chargedIn({ ...versions.hospital, [name]: own }) >= chargedIn(versions.hospital)
    if (keepsPaid && (isOnlyPhones || isSame(section.phone, section.hospital))) return own
    if (!changed.includes(name)) return section.hospital
    const [next, other] = (['hospital', 'phone'] as const).map(winner =>
      mergers[name](section, {
        winner,
        isUnsure: isUnsure && !hasCounted(name),
        onPaid: () => lost.add(name)
      })
    )
    if (!isSame(next, other)) both[name] = other
    return next
  }

  const record = eachSection(settle)
  // A doctor there may have stopped all that was taken over, or not have come to it yet.
  const isInDoubt = isBlank(read.before.M) && isBlank(read.hospital.M) && !isSame(next.M, base.M)
  if (isInDoubt && !isSame(record.M, read.phone.M)) both.M = read.phone.M
  if (isUpdated || mayHaveCounted)
    for (const one of [record, both]) if (one.M) one.M = unchecked(one.M, read.hospital.M)
  return { record, both, lost: [...lost], known: next }
}
