import { mergeTexts } from '@/kit/form/mergeTexts'
import type { OrderItem } from '@/kit/orders/items'
import { examOrderOf, withSums, type AnyOrder } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { mapSections } from '@/kit/visit/visitSections'
import { asCode, asText, equals, withoutEmpty, type ServiceValue } from '@/script/serviceValue'
import type { ExamOrder, OrdersSectionRecord } from '@/script/rows/ordering'
import type {
  ClinicVisitRecord,
  Diagnosis,
  OptionalFields,
  PrescriptionItem,
  PrescriptionRecord,
  SubjectiveSection,
  VisitDetailRow
} from '@/script/rows/visit'
import { joinAllergies } from '../../parts/allergies'
import { isHerbal, isVoid, linesOf, withTotalPrice, validLinesOf } from '../../parts/prescription'
import {
  findChangedSections,
  mapVersions,
  isBlank,
  isSame,
  entrySectionNames,
  toComparable,
  fieldTitles,
  findUnwrittenFields,
  type Versions
} from './compare'
import { recordOf, type Draft } from './record'
import { entryTextsOf } from './words'

// A visit may be edited on the phone and at a computer at the same time. Each text, diagnosis, drug or order that the
// hospital has changed since the phone last read it comes from the hospital, all else from the phone (docs/visit.md
// has the exceptions). Before a finish (完成就诊) sends anything, the doctor is told by name what has changed.
//
// `mergeWithHospital`, at the end, merges section by section. In a list, `mergeEntries` finds the versions of each
// diagnosis, drug or order, and `mergeEntryVersions` chooses between them. Where that would lose or double an entry,
// the hospital's versions stay instead. Names with `previous` hold the hospital's last version that the phone knows.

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
/** Free texts: where phone and hospital have both changed one, both versions stay. */
const freeTextFields = ['ZhuSu', 'XianBingShi', 'TiZheng', 'ChuLiYJ']

function mergeTextSection({
  phone,
  hospital,
  previous
}: Versions<OptionalFields<string>>): OptionalFields<string> {
  const isChangedAtHospital = (field: string) => !isSame(hospital[field], previous[field])
  const fieldEntries = Object.keys(fieldTitles).map(field => {
    const [phoneText, hospitalText = ''] = [phone[field], hospital[field]]
    if (!(pressureFields.includes(field) ? pressureFields : [field]).some(isChangedAtHospital))
      return [field, phoneText]
    const isFreeText = freeTextFields.includes(field)
    return [
      field,
      isFreeText
        ? mergeTexts(asText(previous[field]), asText(hospitalText), asText(phoneText), '\n').trim()
        : hospitalText
    ]
  })
  const mergedSection = { ...phone, ...withoutEmpty(hospital), ...Object.fromEntries(fieldEntries) }
  // If the hospital has changed the allergies, those of the phone stay as well.
  if (isChangedAtHospital('GuoMinShi'))
    mergedSection.GuoMinShi = joinAllergies(phone.GuoMinShi, hospital.GuoMinShi) || mergedSection.GuoMinShi
  return mergedSection
}

/** Joins lists that have an id or name in common. The joined list takes the place of the first. */
const joinOverlappingKeys = (keyLists: string[][]) =>
  keyLists.reduce<string[][]>((groups, keys) => {
    const overlappingGroups = groups.filter(group => group.some(key => keys.includes(key)))
    if (!overlappingGroups.length) return [...groups, keys]
    const remainingGroups = groups.filter(
      group => group === overlappingGroups[0] || !overlappingGroups.includes(group)
    )
    return remainingGroups.with(remainingGroups.indexOf(overlappingGroups[0]), [
      ...overlappingGroups.flat(),
      ...keys
    ])
  }, [])

const itemsOf = ({ JianYanList, ZhiLiaoList, JianChaList }: AnyOrder): OrderItem[] =>
  [JianYanList, ZhiLiaoList, JianChaList].flatMap(list => list || [])
const hasPaidPart = (entry?: object) => !!entry && [entry, ...itemsOf(entry)].some(isCharged)

/** Finds in `list` what each of `previousEntries` has become, in the same order. `addedEntries` is the rest of it. */
function matchVersions<Entry extends { ChuFangID?: ServiceValue }>(list: Entry[], previousEntries: Entry[]) {
  const [versions, unmatchedEntries]: [(Entry | undefined)[], Entry[]] = [[], [...list]]
  const hasSamePrescriptionId = (entry: Entry, previousEntry: Entry) =>
    asText(entry.ChuFangID) === asText(previousEntry.ChuFangID)
  const isUnchanged = (entry: Entry, previousEntry: Entry) =>
    hasSamePrescriptionId(entry, previousEntry) && isSame(entry, previousEntry)
  // The surest match comes first: two things may be alike, and a hospital may number all of them anew.
  for (const isMatch of [isUnchanged, hasSamePrescriptionId, isSame, () => true])
    previousEntries.forEach((previousEntry, index) => {
      const matchIndex = versions[index]
        ? -1
        : unmatchedEntries.findIndex(entry => isMatch(entry, previousEntry))
      if (matchIndex >= 0) versions[index] = unmatchedEntries.splice(matchIndex, 1)[0]
    })
  return { versions, addedEntries: unmatchedEntries }
}

/**
 * Merges things with a common id or name, such as all prescriptions of a drug. Each comes from the hospital if it has
 * been changed there, or is or was paid for, otherwise from the phone.
 */
function mergeEntryVersions<Entry extends object>(
  versions: Versions<Entry[]>,
  joinEntries: (entries: Entry[]) => Entry[]
): Entry[] {
  const { phone, hospital, previous } = mapVersions(versions, joinEntries)
  if (isSame(phone, previous)) return hospital
  if (isSame(hospital, previous) && ![...hospital, ...previous].some(hasPaidPart)) return phone
  const [phoneMatches, hospitalMatches] = [phone, hospital].map(list => matchVersions(list, previous))
  // The hospital may have added a step to a tapered dose. Without it, the other steps would mean something else.
  if (hospitalMatches.addedEntries.length || versions.hospital.length > versions.previous.length)
    return hospital
  const mergedEntries = previous.flatMap((previousEntry, index) => {
    const [phoneEntry, hospitalEntry] = [phoneMatches.versions[index], hospitalMatches.versions[index]]
    const usesHospitalEntry =
      !isSame(hospitalEntry, previousEntry) ||
      hasPaidPart(previousEntry) ||
      hasPaidPart(hospitalEntry) ||
      isSame(phoneEntry, hospitalEntry)
    return (usesHospitalEntry ? hospitalEntry : phoneEntry) ?? []
  })
  // What is new on the phone is left out if it may replace what the hospital has changed, or a part of what is paid
  // for by now, as when the phone has split a dose in two.
  const mayReplaceHospitalEntry = previous.some((previousEntry, index) => {
    const [phoneEntry, hospitalEntry] = [phoneMatches.versions[index], hospitalMatches.versions[index]]
    if (hasPaidPart(hospitalEntry ?? previousEntry))
      return !isSame(phoneEntry, previousEntry) && !isSame(phoneEntry, hospitalEntry)
    return !isSame(hospitalEntry, previousEntry)
  })
  return mayReplaceHospitalEntry ? mergedEntries : [...mergedEntries, ...phoneMatches.addedEntries]
}

/** The drug lines of prescriptions, without their groups, so that a line stays the same when it is moved. */
const ungroupedLinesOf = (prescriptions: Partial<PrescriptionRecord>[]) =>
  prescriptions
    .flatMap(prescription => prescription.YiShengJZMXList ?? [])
    .map(line => ({ ...line, ChuFangZH: 1 }))

/** Whether `mergedEntries` has lost or doubled something that was moved to another infusion group or prescription. */
function hasLostOrDoubled<Entry extends object>(
  mergedEntries: Entry[],
  { phone, hospital, previous }: Versions<Entry[]>,
  keyTextsOf: (entry: Entry) => string[]
) {
  const unpaidEntries = phone.filter(entry => !hasPaidPart(entry))
  const [mergedKeys, phoneKeys, hospitalKeys, unpaidKeys] = [
    mergedEntries,
    phone,
    hospital,
    unpaidEntries
  ].map(list => list.flatMap(keyTextsOf))
  const countKey = (list: string[], key: string) => list.filter(one => one === key).length
  // `mergedEntries` has it more often than phone and hospital, or lacks it although both have it.
  const isKeyMiscounted = (key: string) =>
    mergedKeys.includes(key)
      ? countKey(mergedKeys, key) > Math.max(countKey(phoneKeys, key), countKey(hospitalKeys, key))
      : hospitalKeys.includes(key) && unpaidKeys.includes(key)
  const lineLists = [mergedEntries, phone, hospital, previous].map(ungroupedLinesOf)
  const isLineMiscounted = (line: PrescriptionItem) => {
    const [mergedCount, phoneCount, hospitalCount, previousCount] = lineLists.map(
      list => list.filter(other => isSame(other, line)).length
    )
    // A drug that the hospital has stopped must not be ordered again because the phone has moved it.
    const isOrderedAgain =
      mergedCount > hospitalCount && hospitalCount < previousCount && phoneCount <= previousCount
    // If the drug still has all its lines, none is lost: one line may have got the former dose of another.
    const [mergedDrugCount, ...otherDrugCounts] = lineLists.map(
      list => list.filter(other => equals(other.YaoPinID, line.YaoPinID)).length
    )
    const isLost =
      mergedCount < Math.min(phoneCount, hospitalCount) &&
      phoneCount >= previousCount &&
      mergedDrugCount < Math.max(...otherDrugCounts)
    return isOrderedAgain || mergedCount > Math.max(phoneCount, hospitalCount) || isLost
  }
  return [...mergedKeys, ...hospitalKeys].some(isKeyMiscounted) || lineLists.flat().some(isLineMiscounted)
}

/** Merges lists where a common id or name marks versions of one thing. `joinEntries` joins what is chosen together. */
function mergeEntries<Entry extends object>(
  versions: Versions<Entry[]>,
  keysOf: (entry: Entry) => ServiceValue[],
  joinEntries = (entries: Entry[]) => entries
): Entry[] {
  const keyTextsOf = (entry: Entry) =>
    keysOf(entry)
      .filter(key => !equals(key, '', 0))
      .map(asText)
  const { phone: phoneEntries, hospital: hospitalEntries, previous: previousEntries } = versions
  // The first diagnosis is the main one. It comes from the phone, unless the hospital has changed it.
  const rankedEntries = isSame(hospitalEntries[0], previousEntries[0])
    ? [...phoneEntries, ...hospitalEntries]
    : [...hospitalEntries, ...phoneEntries]
  return joinOverlappingKeys([...rankedEntries, ...previousEntries].map(keyTextsOf)).flatMap(keys => {
    const hasKey = (entry: Entry) => keyTextsOf(entry).some(key => keys.includes(key))
    const entryVersions = mapVersions(versions, list => list.filter(hasKey))
    const mergedEntries = mergeEntryVersions(entryVersions, joinEntries)
    return hasLostOrDoubled(mergedEntries, entryVersions, keyTextsOf) ? entryVersions.hospital : mergedEntries
  })
}

/** Splits a prescription into groups of drugs that are given together. `lines` are a group's unchanged lines. */
function drugGroupsOf(prescription: PrescriptionRecord) {
  const groupNumberOf = (line: PrescriptionItem) => (isHerbal(prescription) ? 1 : line.ChuFangZH)
  const validLines = validLinesOf(prescription)
  return [...new Set(validLines.map(groupNumberOf))].map(groupNumber => {
    const lines = validLines.filter(line => groupNumberOf(line) === groupNumber)
    return {
      ...prescription,
      sourcePrescription: prescription,
      lines,
      YiShengJZMXList: lines.map(line => ({ ...line, ChuFangZH: 1 }))
    }
  })
}

/** Joins the groups of each prescription again, so that the steps of a dose stay together and in order. */
function joinDrugGroups(drugGroups: ReturnType<typeof drugGroupsOf>): typeof drugGroups {
  return [...new Set(drugGroups.map(group => group.sourcePrescription))].map(whole => {
    const prescriptionGroups = drugGroups.filter(group => group.sourcePrescription === whole)
    return {
      ...prescriptionGroups[0],
      lines: prescriptionGroups.flatMap(group => group.lines),
      YiShengJZMXList: prescriptionGroups.flatMap((group, index) =>
        group.YiShengJZMXList.map(line => ({ ...line, ChuFangZH: index + 1 }))
      )
    }
  })
}

/** Solvents don't tell one infusion group from another: most have the same one. */
const solventPattern = /^((0\.9|5)%)?(氯化钠|葡萄糖|葡萄糖氯化钠|乳酸钠林格)注射液(?!.*\d0%)|^灭菌注射用水/

/** Ids and names that versions of a group share. One herb in common isn't enough: many prescriptions have that. */
function keysOfDrugGroup(group: PrescriptionRecord): ServiceValue[] {
  const lines = linesOf(group)
  if (isHerbal(group) && lines.length > 1) {
    const herbIds = lines.map(line => asText(line.YaoPinID)).toSorted()
    const herbPairs = herbIds.flatMap((one, index) =>
      herbIds.slice(index + 1).map(other => `${one}+${other}`)
    )
    // The prefix distinguishes the prescription's number from a drug's.
    return [equals(group.ChuFangID, '', 0) ? '' : `处方${group.ChuFangID}`, ...herbPairs]
  }
  const solventLines = lines.filter(line => solventPattern.test(asText(line.YaoPinMC)))
  const drugLines = lines.filter(line => !solventLines.includes(line))
  return [
    ...(drugLines.length ? drugLines : lines).flatMap(line => [line.YaoPinID, line.YaoPinMC]),
    // By the number of the solvent's line, an infusion group is recognised even if the drug in it has been removed.
    ...solventLines.map(({ YiShengJZMXID }) => (equals(YiShengJZMXID, '', 0) ? '' : `行${YiShengJZMXID}`))
  ]
}

/** Fields of a prescription that the hospital has yet to number. */
const unnumberedFields = { ChuFangID: '', ChuFangHM: '', YiShengJZMID: '', XiaoXiMa: '', YiShengZT: '0' }

function mergePrescriptions(versions: Versions<PrescriptionRecord[]>): PrescriptionRecord[] {
  const { phone, hospital, previous } = versions
  const drugGroups = mapVersions(versions, list => list.flatMap(drugGroupsOf))
  const keptLines = mergeEntries(drugGroups, keysOfDrugGroup, joinDrugGroups).flatMap(group => group.lines)
  const hospitalPrescriptions = hospital.flatMap(prescription => {
    const lines = linesOf(prescription).filter(
      line => isVoid(prescription) || isVoid(line) || keptLines.includes(line)
    )
    if (lines.length === linesOf(prescription).length) return prescription
    return lines.length ? withTotalPrice({ ...prescription, YiShengJZMXList: lines }) : []
  })
  const isNumberIn = (list: PrescriptionRecord[], { ChuFangID }: PrescriptionRecord) =>
    !equals(ChuFangID, '', 0) && list.some(prescription => equals(prescription.ChuFangID, ChuFangID))
  const phonePrescriptions = phone.flatMap(prescription => {
    const lines = linesOf(prescription).filter(line => keptLines.includes(line))
    // At the hospital, this number may belong to other drugs by now, or to nothing.
    const isNumberLost =
      isNumberIn(hospitalPrescriptions, prescription) ||
      (isNumberIn(previous, prescription) && !isNumberIn(hospital, prescription))
    const numberFields = isNumberLost ? unnumberedFields : {}
    const YiShengJZMXList = lines.map(line => ({ ...line, ...numberFields, YiShengJZMXID: '' }))
    return lines.length ? withTotalPrice({ ...prescription, ...numberFields, YiShengJZMXList }) : []
  })
  return [...hospitalPrescriptions, ...phonePrescriptions]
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

/** Marks drugs that the hospital doesn't have yet as unchecked, because the hospital has changed something else. */
function markUnchecked(
  prescriptions: PrescriptionRecord[],
  hospitalPrescriptions: PrescriptionRecord[]
): PrescriptionRecord[] {
  const hospitalLines = hospitalPrescriptions.flatMap(linesOf).map(line => ({ ...line, ChuFangZH: 0 }))
  const hospitalHasLine = (line: PrescriptionItem) =>
    hospitalLines.some(hospitalLine => isSame(hospitalLine, { ...line, ChuFangZH: 0 }))
  const withUncheckedNote = (line: PrescriptionItem) => ({
    ...line,
    notes: { ...line.notes, isUnchecked: true }
  })
  return prescriptions.map(prescription => ({
    ...prescription,
    YiShengJZMXList: linesOf(prescription).map(line =>
      hospitalHasLine(line) ? line : withUncheckedNote(line)
    )
  }))
}

/** Unlike `isSame`, it also notices what a save changes by itself, such as the state of a prescription. */
const isIdentical = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Texts and orders. Two doctors seldom write these alike, unlike a diagnosis, so they tell if a finish was saved. */
function textsAndOrdersIn({ S, O, P, M, E }: ClinicVisitRecord): string[] {
  const textByField: OptionalFields<string> = { ...S, ...O, ...P }
  const writtenTexts = freeTextFields.map(field => asText(textByField[field]).trim()).filter(Boolean)
  const orderTexts = [...entryTextsOf('M', M), ...entryTextsOf('E', E)].filter(
    text => !/^(处方贴数|不收胶片费)/.test(text)
  )
  return [...new Set([...writtenTexts, ...orderTexts])]
}

/** Whether an unanswered finish was saved: the hospital has at least two, or half, of its new texts and orders. */
function wasSaved(
  sentRecord: ClinicVisitRecord,
  hospitalRecord: ClinicVisitRecord,
  lastReadRecord: ClinicVisitRecord
) {
  const [lastReadTexts, hospitalTexts] = [lastReadRecord, hospitalRecord].map(textsAndOrdersIn)
  const addedTexts = textsAndOrdersIn(sentRecord).filter(text => !lastReadTexts.includes(text))
  const savedTexts = addedTexts.filter(text => hospitalTexts.includes(text))
  return savedTexts.length > 0 && savedTexts.length >= Math.min(2, addedTexts.length / 2)
}

/** The hospital's last version that the phone knows: what it has read there, or saved there without an answer. */
function findLastKnownRecord(
  { before: lastReadRecord, sent: sentRecord }: Draft,
  hospitalRecord: ClinicVisitRecord,
  unwrittenFields: string[]
) {
  if (!sentRecord) return lastReadRecord
  const isSaved = wasSaved(sentRecord, hospitalRecord, lastReadRecord)
  return mapSections(name => {
    // If the hospital's list is empty, the sent one may be lost: the doctor is told by name what is missing.
    if (isSaved) return (unwrittenFields.includes(name) ? hospitalRecord : sentRecord)[name]
    // A section that the hospital has exactly as it was sent was not changed there.
    return (isSame(hospitalRecord[name], sentRecord[name]) ? sentRecord : lastReadRecord)[name]
  })
}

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
