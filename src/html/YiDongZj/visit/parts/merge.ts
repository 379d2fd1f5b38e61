import { cardsOf, examOrderOf, withSums, type AnyOrder } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { eachSection, type Section } from '@/kit/visit/visitSections'
import { asText, is } from '@/script/loose'
import type { OrdersSectionRecord } from '@/script/rows/ordering'
import type {
  ClinicVisitRecord,
  Diagnosis,
  PrescriptionRecord,
  Subjective,
  VisitDetailRow
} from '@/script/rows/visit'
import { missingAllergies } from '../../parts/allergies'
import { linesOf, validLines } from '../../parts/prescription'
import { adopted, differences, isBlank, isSame, isSameField, tidied, written } from './compare'
import { eachVersion, kinds, mergedOrders, type Choice, type Versions } from './mergeOrders'
import { recordOf, type Draft } from './record'

const pressure = ['ShouSuoYa', 'ShuZhangYa']
/** The fields that `fits` holds for, and both of a blood pressure with either: they are of one measurement. */
const fieldsWhere = (fits: (field: string) => boolean) =>
  written.filter(field => (pressure.includes(field) ? pressure : [field]).some(fits))

/** The hospital's record with the fields that the phone has changed since `before`, but a list as the phone has it. */
function withOwnFields<T extends object>({ phone, hospital, before }: Versions<T>): T {
  if (Array.isArray(phone)) return adopted(phone, hospital)
  const changed = fieldsWhere(field => !isSameField(field, phone, before)) as (keyof T)[]
  return {
    ...hospital,
    ...Object.fromEntries(changed.map(field => [field, adopted(phone[field], hospital[field])]))
  }
}

function mergedFields<T extends object>(versions: Versions<T>, { winner }: Choice): T {
  const next = withOwnFields(versions)
  return winner === 'phone' ? next : withOwnFields({ ...versions, phone: versions.hospital, hospital: next })
}

/**
 * Allergies that the phone has only added stay, beside those that the hospital has added; so do those of an earlier visit
 * that this one builds on.
 */
function allAllergies(versions: Versions<Subjective>): Subjective {
  const { phone, hospital, before } = eachVersion(versions, ({ GuoMinShi }) => asText(GuoMinShi).trim())
  const isLonger = (text: string) =>
    !is(text, '', before) && !/[无未否不没]/.test(text) && !missingAllergies(before, text).length
  if (!isLonger(phone)) return {}
  if (is(hospital, before)) return { GuoMinShi: phone }
  return isLonger(hospital) ? { GuoMinShi: [hospital, ...missingAllergies(phone, hospital)].join('、') } : {}
}

/** One by one, unless it is in question which of them is the main one. */
function mergedDiagnoses(versions: Versions<Diagnosis[]>, choice: Choice): Diagnosis[] {
  const main = eachVersion(versions, ([first]) => asText(first?.ZhenDuanID))
  if (main.before && is(main.before, main.phone) && is(main.before, main.hospital))
    return mergedOrders(kinds.diagnoses, versions, choice)
  return choice.winner === 'phone' ? withOwnFields(versions) : versions.hospital
}

function mergedItems(versions: Versions<OrdersSectionRecord>, choice: Choice): OrdersSectionRecord {
  const merge = (kind: typeof kinds.labs, ordersIn: (record: OrdersSectionRecord) => AnyOrder[]) =>
    mergedOrders(kind, eachVersion(versions, ordersIn), choice)
  const exams = eachVersion(versions, examOrderOf)
  const film = eachVersion(exams, order => ({ JiaoPianF: order?.JiaoPianF }))
  const [merged] = merge(kinds.exams, record => [examOrderOf(record) ?? []].flat())
  const order = merged && { ...merged, ...(exams.phone && exams.hospital && mergedFields(film, choice)) }
  // Only the hospital can price what is new to both.
  const priced = [exams.hospital, exams.phone].find(one => isSame(one, order)) ?? {
    ...order,
    isOutdated: true
  }
  return withSums({
    ...versions.hospital,
    JianChaD: order ? { ...priced, JianChaList: order.JianChaList } : '',
    JianYanDList: merge(kinds.labs, record => record.JianYanDList || []),
    ZhiLiaoDList: merge(kinds.treatments, record => record.ZhiLiaoDList || [])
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
  M: (versions, choice) => mergedOrders(kinds.prescriptions, versions, choice),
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

/**
 * What the phone has changed, laid over the record that the hospital has by now. Where both have changed the same, the
 * hospital's stays: `both` has the doctor's version of such a section. `lost` names those in which the phone has changed
 * what has been paid for.
 */
export function merged(
  { phone, changed, before, isSent }: Draft,
  hospital: ClinicVisitRecord,
  said: Subjective
) {
  const versions = eachVersion({ phone, hospital, before: before ?? recordOf({}) }, tidied)
  const isUpdated = hasNews(versions.hospital, versions.before)
  // A finish that has counted leaves its traces, as the state of a prescription.
  const mayHaveCounted = before ? !!isSent && JSON.stringify(hospital) !== JSON.stringify(before) : isUpdated
  const subjective = () => eachVersion(versions, record => record.S)
  versions.hospital.S = withOpenFields(subjective(), said)
  const allergies = allAllergies(subjective())
  for (const one of [versions.phone, versions.hospital]) one.S = { ...one.S, ...allergies }
  const numbers = eachVersion(versions, ({ M }) =>
    M.flatMap(one => validLines(one).map(line => [one.ChuFangID, line.YiShengJZMXID].join()))
  )
  // Else the phone's would be prescribed beside what was written anew.
  const isNumbered = numbers.before.every(number => numbers.hospital.includes(number))
  const lost = new Set<Section>()
  const both: Partial<ClinicVisitRecord> = {}

  function settle<S extends Section>(name: S): ClinicVisitRecord[S] {
    const section = eachVersion(versions, record => record[name])
    const isUnsure = mayHaveCounted && (name === 'M' || name === 'E')
    const own = withOwnFields(section)
    const isPaid = chargedIn({ ...versions.hospital, [name]: own }) >= chargedIn(versions.hospital)
    const isAlone = isSame(section.hospital, section.before) && !isUnsure && (name !== 'M' || isNumbered)
    if (isPaid && (isAlone || isSame(section.phone, section.hospital))) return own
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
