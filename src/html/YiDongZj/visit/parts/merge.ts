import { mergeTexts } from '@/kit/form/mergeTexts'
import type { OrderItem } from '@/kit/orders/items'
import { examOrderOf, withSums, type AnyOrder } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { mapSections } from '@/kit/visit/visitSections'
import { asCode, asText, withoutEmpty } from '@/script/serviceValue'
import type { ExamOrder, OrdersSectionRecord } from '@/script/rows/ordering'
import type {
  ClinicVisitRecord,
  Diagnosis,
  OptionalFields,
  SubjectiveSection,
  VisitDetailRow
} from '@/script/rows/visit'
import { joinAllergies } from '../../parts/allergies'
import {
  findChangedSections,
  freeTextFields,
  mapVersions,
  isBlank,
  isSame,
  entrySectionNames,
  toComparable,
  fieldTitles,
  findUnwrittenFields,
  type Versions
} from './compare'
import { findLastKnownRecord } from './lastKnownRecord'
import { hasPaidPart, itemsOf, mergeEntries } from './mergeEntries'
import { markUnchecked, mergePrescriptions } from './mergePrescriptions'
import { recordOf, type Draft } from './record'

// A visit may be edited on the phone and at a computer at the same time. Each text, diagnosis, drug or order that the
// hospital has changed since the phone last read it comes from the hospital, all else from the phone (docs/visit.md
// has the exceptions). Before a finish (完成就诊) sends anything, the doctor is told by name what has changed.
//
// `mergeWithHospital`, at the end, merges section by section, and `mergeEntries` each diagnosis, drug or order in a list.
// Names with `previous` hold the hospital's last version that the phone knows.

/** The hospital's record. What nobody has written at the hospital is filled in from `previousRecord`. */
function fillUnwrittenFields(
  hospitalRecord: ClinicVisitRecord,
  previousRecord: ClinicVisitRecord,
  unwrittenFields: string[]
) {
  const isMissing = ([name, value]: [string, unknown]) => unwrittenFields.includes(name) && !isBlank(value)
  return mapSections(name => {
    if (entrySectionNames.includes(name))
      return (unwrittenFields.includes(name) ? previousRecord : hospitalRecord)[name]
    return {
      ...hospitalRecord[name],
      ...Object.fromEntries(Object.entries(previousRecord[name]).filter(isMissing))
    }
  })
}

/** One measurement: both values come from the phone, or both from the hospital. */
const pressureFields = ['ShouSuoYa', 'ShuZhangYa']

function mergeTextSection({
  phone,
  hospital,
  previous
}: Versions<OptionalFields<string>>): OptionalFields<string> {
  const isChangedAtHospital = (field: string) => !isSame(hospital[field], previous[field])
  function mergeField(field: string) {
    const { [field]: hospitalText = '' } = hospital
    const fieldsMeasuredTogether = pressureFields.includes(field) ? pressureFields : [field]
    if (!fieldsMeasuredTogether.some(isChangedAtHospital)) return phone[field]
    if (!freeTextFields.includes(field)) return hospitalText
    return mergeTexts(asText(previous[field]), asText(hospitalText), asText(phone[field]), '\n').trim()
  }
  const mergedSection = {
    ...phone,
    ...withoutEmpty(hospital),
    ...Object.fromEntries(Object.keys(fieldTitles).map(field => [field, mergeField(field)]))
  }
  // If the hospital has changed the allergies, those of the phone stay as well.
  if (isChangedAtHospital('GuoMinShi'))
    mergedSection.GuoMinShi = joinAllergies(phone.GuoMinShi, hospital.GuoMinShi) || mergedSection.GuoMinShi
  return mergedSection
}

/** All exams are one order. If the hospital has changed only payments, the phone's changes to unpaid exams stay. */
function mergeExams(versions: Versions<OrdersSectionRecord>): ExamOrder | '' {
  const examOrders = mapVersions(versions, orders => [examOrderOf(orders) ?? []].flat())
  const [[phoneOrder], [hospitalOrder]] = [examOrders.phone, examOrders.hospital]
  const hasHadPaidExams = [...examOrders.hospital, ...examOrders.previous].some(hasPaidPart)
  if (
    !phoneOrder ||
    !hasHadPaidExams ||
    isSame(phoneOrder, hospitalOrder) ||
    !isSame(examOrders.hospital, examOrders.previous)
  )
    return mergeEntries(examOrders, () => ['exams'])[0] ?? ''
  const idOrNameOf = (item: OrderItem) => asText(item.XiangMuID) || asText(item.XiangMuMC)
  const paidItems = itemsOf(hospitalOrder).filter(isCharged)
  const unpaidItems = itemsOf(hospitalOrder).filter(item => !isCharged(item))
  const remainingItems = itemsOf(phoneOrder).flatMap(
    item =>
      unpaidItems.find(unpaidItem => isSame(unpaidItem, item)) ??
      (paidItems.some(paidItem => idOrNameOf(paidItem) === idOrNameOf(item)) ? [] : item)
  )
  const mergedOrder = { ...phoneOrder, JianChaList: [...paidItems, ...remainingItems] }
  return isSame(mergedOrder, phoneOrder) ? mergedOrder : { ...mergedOrder, isOutdated: true }
}

function mergeOrders(versions: Versions<OrdersSectionRecord>): OrdersSectionRecord {
  const labOrders = mapVersions(versions, orders => orders.JianYanDList || [])
  const treatmentOrders = mapVersions(versions, orders => orders.ZhiLiaoDList || [])
  const itemKeysOf = (order: AnyOrder) => itemsOf(order).flatMap(item => [item.YiLiaoXH, item.YiLiaoMC])
  return withSums({
    ...versions.hospital,
    JianChaD: mergeExams(versions),
    JianYanDList: mergeEntries(labOrders, itemKeysOf),
    ZhiLiaoDList: mergeEntries(treatmentOrders, itemKeysOf)
  })
}

const sectionMergers = {
  S: mergeTextSection,
  O: mergeTextSection,
  A: (versions: Versions<Diagnosis[]>) =>
    // Some diagnoses are only described.
    mergeEntries(versions, ({ ZhenDuanID, ZhenDuanMC, ZhenDuanSM }) => [
      ZhenDuanID,
      asCode(ZhenDuanMC) || ZhenDuanSM
    ]),
  P: mergeTextSection,
  M: mergePrescriptions,
  E: mergeOrders
}

/** Unlike `isSame`, it also notices what a save changes by itself, such as the state of a prescription. */
const isIdentical = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Merges the visit on the phone with what the hospital has of it by now. */
export function mergeWithHospital(
  draft: Draft,
  loadedRecord: ClinicVisitRecord,
  selfReport: SubjectiveSection
): Draft {
  const [phoneRecord, hospitalRecord, lastReadRecord] = [draft.phoneRecord, loadedRecord, draft.before].map(
    toComparable
  )
  const unwrittenFields = findUnwrittenFields(hospitalRecord, selfReport, draft.unwritten)
  const isAllergyNew = draft.unwritten.includes('GuoMinShi') && !unwrittenFields.includes('GuoMinShi')
  // An allergy noted at the hospital counts as new, even if the doctor has deleted the same one of an earlier visit.
  if (isAllergyNew && !isSame(hospitalRecord.S.GuoMinShi, selfReport.GuoMinShi))
    lastReadRecord.S = { ...lastReadRecord.S, GuoMinShi: '' }
  const sentRecord = draft.sent && toComparable(draft.sent)
  const previousRecord = findLastKnownRecord(
    { ...draft, before: lastReadRecord, sent: sentRecord },
    hospitalRecord,
    unwrittenFields
  )
  const filledRecord = fillUnwrittenFields(hospitalRecord, previousRecord, unwrittenFields)
  const mergedRecord = mapSections(name => {
    const sectionVersions: Versions<any> = mapVersions(
      { phone: phoneRecord, hospital: filledRecord, previous: previousRecord },
      version => version[name]
    )
    return isIdentical(sectionVersions.hospital, sectionVersions.previous)
      ? sectionVersions.phone
      : sectionMergers[name](sectionVersions)
  })
  if (findChangedSections(filledRecord, previousRecord).length)
    mergedRecord.M = markUnchecked(mergedRecord.M, hospitalRecord.M)
  return { phoneRecord: mergedRecord, before: filledRecord, unwritten: unwrittenFields }
}

/** Whether the record holds anything beyond what the patient has reported. */
export function isWrittenByDoctor(row: VisitDetailRow, selfReport: SubjectiveSection): boolean {
  const [hospitalRecord, reportedRecord] = [recordOf(row), recordOf({ yiShengJZS: selfReport })]
  return (
    findChangedSections(
      fillUnwrittenFields(hospitalRecord, reportedRecord, findUnwrittenFields(hospitalRecord, selfReport)),
      reportedRecord
    ).length > 0
  )
}
