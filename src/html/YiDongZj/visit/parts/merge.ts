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
  isBlank,
  isSame,
  isSameField,
  tidied,
  written,
  type Versions
} from './compare'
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

/**
 * Allergies that the phone has only added stay, beside those that the hospital has added; so do those of an `earlier`
 * visit that this one builds on.
 */
function allAllergies(versions: Versions<Subjective>, earlier?: Subjective): Subjective {
  const textOf = ({ GuoMinShi }: Subjective) => asText(GuoMinShi).trim()
  const { phone, hospital, before } = eachVersion(versions, textOf)
  const isLonger = (text: string, known: string) =>
    !is(text, '', known) && !/[无未否不没]/.test(text) && !missingAllergies(known, text).length
  const begun = earlier ? textOf(earlier) : before
  const isUntouched = !!earlier && phone === begun
  if (!isUntouched && !isLonger(phone, begun)) return {}
  if (!earlier && is(hospital, before)) return { GuoMinShi: phone }
  const all = (earlier || isLonger(hospital, before)) && allergiesIn(hospital, phone)
  return all ? { GuoMinShi: all } : {}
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

const filled = <T extends object>(record: T) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !is(value, ''))) as Partial<T>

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

/**
 * S as the hospital has it. What it leaves open stays as it is on the phone, unless that was there `before` and isn't
 * what the patient has `said`: then it has been deleted.
 */
function withOpenFields({ phone, hospital, before }: Versions<Subjective>, said: Subjective): Subjective {
  const isDeleted = (field: keyof Subjective) =>
    isBlank(hospital[field]) && !isBlank(before[field]) && !isSame(before[field], said[field])
  const deleted = (written as (keyof Subjective)[]).filter(isDeleted).map(field => [field, ''])
  return { ...phone, ...Object.fromEntries(deleted), ...filled(hospital) }
}

/** With what needs no decision in S: fields that the hospital leaves open, and the allergies of both. */
function completed(
  versions: Versions<ClinicVisitRecord>,
  said: Subjective,
  earlier?: ClinicVisitRecord
): Versions<ClinicVisitRecord> {
  const { phone, hospital, before } = versions
  const section = eachVersion(versions, ({ S }) => S)
  const S = withOpenFields(section, said)
  const taken = earlier?.S.GuoMinShi === undefined ? undefined : earlier.S
  const allergies = allAllergies({ ...section, hospital: S }, taken)
  return {
    phone: { ...phone, S: { ...phone.S, ...allergies } },
    hospital: { ...hospital, S: { ...S, ...allergies } },
    before
  }
}

/**
 * What the hospital had before a repeat visit. The drugs, diagnoses and texts that this one took over from the `earlier`
 * visit are no change of the doctor's: they count as known wherever the hospital has written something of its own since.
 * Orders don't, since the doctor was asked about them.
 */
function beforeRepeat(
  { phone, hospital, before }: Versions<ClinicVisitRecord>,
  earlier: ClinicVisitRecord,
  said: Subjective
): ClinicVisitRecord {
  // An allergy that the phone has taken out isn't known of when the hospital has noted it today.
  const isKept = (field: string) => field !== 'GuoMinShi' || isSame(phone.S.GuoMinShi, earlier.S.GuoMinShi)
  return eachSection(<S extends Section>(name: S): ClinicVisitRecord[S] => {
    const [now, known, begun]: any[] = [hospital[name], before[name], earlier[name]]
    if (name === 'E') return known
    if (Array.isArray(known)) return isBlank(known) && !isBlank(now) ? begun : known
    const isOpen = (field: string) =>
      isBlank(known[field]) || (name === 'S' && isSame(known[field], said[field as keyof Subjective]))
    const isWritten = (field: string) => !isBlank(now[field]) && !isSame(now[field], known[field])
    const fields = written.filter(field => isOpen(field) && isWritten(field) && isKept(field))
    return { ...known, ...Object.fromEntries(fields.map(field => [field, begun[field]])) }
  })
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
 * what has been paid for.
 */
export function merged(
  { phone, changed, before, isSent, earlier }: Draft,
  hospital: ClinicVisitRecord,
  said: Subjective
) {
  const read = eachVersion({ phone, hospital, before: before ?? recordOf({}) }, tidied)
  const isUpdated = hasNews(read.hospital, read.before)
  // A finish that has counted leaves its traces, as the state of a prescription.
  const mayHaveCounted = before ? !!isSent && JSON.stringify(hospital) !== JSON.stringify(before) : isUpdated
  const versions = completed(read, said, earlier)
  if (earlier && !mayHaveCounted) versions.before = beforeRepeat(versions, tidied(earlier), said)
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
      mergers[name](section, { winner, isUnsure, onPaid: () => lost.add(name) })
    )
    if (!isSame(next, other)) both[name] = other
    return next
  }

  const record = eachSection(settle)
  if (isUpdated || mayHaveCounted)
    for (const one of [record, both]) if (one.M) one.M = unchecked(one.M, versions.hospital.M)
  return { record, both, lost: [...lost] }
}

/**
 * What the phone has from the `earlier` visit alone. Drugs, diagnoses and allergies that the hospital has written are
 * merged by now: from here on the doctor changes those.
 */
export const stillTakenOver = (
  earlier: ClinicVisitRecord,
  hospital: ClinicVisitRecord
): ClinicVisitRecord => ({
  ...earlier,
  A: isBlank(hospital.A) ? earlier.A : [],
  M: isBlank(hospital.M) ? earlier.M : [],
  S: isBlank(hospital.S.GuoMinShi) ? earlier.S : { ...earlier.S, GuoMinShi: undefined }
})
