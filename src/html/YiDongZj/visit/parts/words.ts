import { cardsOf } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import type { Section } from '@/kit/visit/visitSections'
import type { OrderItem } from '@/kit/orders/items'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type {
  ClinicVisitRecord,
  OptionalFields,
  PrescriptionItem,
  PrescriptionRecord
} from '@/script/rows/visit'
import { certaintyOf } from '../../parts/diagnoses'
import {
  herbalUsageText,
  isHerbal,
  isVoid,
  joinWithSlash,
  parentLineOf,
  usageText,
  validLinesOf,
  withUnit
} from '../../parts/prescription'
import { isSame, fieldTitles, findUnmatchedAndRemoveMatches } from './compare'

const itemText = (item: OrderItem) =>
  joinWithSlash(
    item.XiangMuMC || item.YiLiaoMC,
    item.BuWeiMC,
    item.FangXiangMCXZ,
    item.YangBenLXMC,
    equals(item.ShuLiang, '', 1) ? '' : `数量${item.ShuLiang}`,
    equals(item.ZiFuBL, 0) ? '自费' : '',
    equals(item.ShiFouJZ, 1) ? '急诊' : ''
  )

/** An entry of a section. `text` is how the doctor is told of it. */
interface SectionEntry {
  name: ServiceValue
  text: string
  isPaid?: boolean
  prescriptionId?: ServiceValue
  /** For a solvent: the drugs that are given in it. */
  drugNames?: ServiceValue[]
}

function entriesOfPrescription(prescription: PrescriptionRecord): SectionEntry[] {
  const lines = validLinesOf(prescription)
  const commonFields = { prescriptionId: prescription.ChuFangID, isPaid: isCharged(prescription) }
  const herbalUsage = lines.length ? herbalUsageText(prescription) : ''
  const parentLines = isHerbal(prescription) ? [] : lines.map((_, index) => parentLineOf(lines, index))
  return [
    { ...commonFields, name: '处方贴数', text: herbalUsage && `处方贴数 ${herbalUsage}` },
    ...lines.map((line, index) => {
      const parent = parentLines[index]
      const usage = joinWithSlash(
        usageText(line),
        // The amount distinguishes infusions with the same solvent.
        parent && `与${asText(parent.YaoPinMC)}${withUnit(parent.YiCiJL, parent.YiCiJLDW)}同组`,
        equals(line.ZhuSheCS, '', 0) ? '' : `注射${line.ZhuSheCS}次`,
        withUnit(line.ShuLiang, line.BaoZhuangDW),
        line.YongYaoSM,
        equals(prescription.ChuFangLB, 1) ? '' : prescription.ChuFangLBMC
      )
      return {
        ...commonFields,
        name: line.YaoPinMC,
        text: [line.YaoPinMC, line.YaoPinGG, usage].map(asText).filter(Boolean).join(' '),
        drugNames: lines
          .filter((_, otherIndex) => parentLines[otherIndex] === line)
          .map(drug => drug.YaoPinMC)
      }
    })
  ]
}

/** The lines that tell the doctor of changes in sections A, M and E. What alters no line isn't shown. */
const entryConverters: { [S in Section]?: (section: ClinicVisitRecord[S]) => SectionEntry[] } = {
  A: diagnoses =>
    diagnoses
      .filter(diagnosis => !isVoid(diagnosis))
      .map(diagnosis => ({
        name: diagnosis.ZhenDuanMC,
        text: joinWithSlash(diagnosis.ZhenDuanMC, certaintyOf(diagnosis), diagnosis.ZhenDuanSM)
      })),
  M: prescriptions => prescriptions.flatMap(entriesOfPrescription),
  E: orders =>
    cardsOf(orders).flatMap(({ kind, items, order }) => [
      ...items.map(item => ({
        name: item.XiangMuMC || item.YiLiaoMC,
        text: itemText(item),
        isPaid: isCharged(item)
      })),
      ...(kind === 'exam'
        ? [
            { name: '胶片费', text: equals(order.JiaoPianF, 0) ? '不收胶片费' : '' },
            { name: '病史说明', text: order.BingShiSM ? `病史说明 ${order.BingShiSM}` : '' }
          ]
        : [])
    ])
}

const describeFieldChanges = (section: OptionalFields<string>, shownSection: OptionalFields<string>) =>
  Object.keys(fieldTitles)
    .filter(field => !isSame(section[field], shownSection[field]))
    .map(field => {
      const previousText = asText(shownSection[field])
      return `${fieldTitles[field]}：${asText(section[field]) || '未填'}${previousText && `（原为${previousText}）`}`
    })

/** The `texts` that `otherTexts` lacks, or has less often. */
export const findUnmatchedTexts = (texts: string[], otherTexts: string[]) =>
  findUnmatchedAndRemoveMatches(texts, [...otherTexts], (text, other) => text === other)

const entriesOf = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  entryConverters[name]?.(section).filter(({ text }) => text) ?? []

export const entryTextsOf = <S extends Section>(name: S, section: ClinicVisitRecord[S]) =>
  entriesOf(name, section).map(({ text }) => text)

export const orderNamesIn = {
  M: ({ M }: ClinicVisitRecord) => M.flatMap(validLinesOf).map(line => asText(line.YaoPinMC)),
  E: ({ E }: ClinicVisitRecord) =>
    cardsOf(E).flatMap(({ items }) => items.map(item => asText(item.XiangMuMC || item.YiLiaoMC)))
}

/** What a drug can be called, from the shortest to the most exact. */
function drugNamesOf(line: PrescriptionItem): string[] {
  const name = asText(line.YaoPinMC)
  const nameWithDose = `${name}${withUnit(line.YiCiJL, line.YiCiJLDW)}`
  return [name, nameWithDose, joinWithSlash(nameWithDose, line.GeiYaoFSMC, line.PinCiMC, line.YongYaoSM)]
}

/**
 * Says for each infusion which drugs are given together, because many have the same solvent. Drugs are named only as
 * exactly as in `otherPrescriptions`: a change to a drug itself has its own line.
 */
function infusionGroupTextsOf(
  prescriptions: PrescriptionRecord[],
  otherPrescriptions: PrescriptionRecord[]
): string[] {
  const otherNames = otherPrescriptions.flatMap(validLinesOf).flatMap(drugNamesOf)
  const pickKnownName = (names: string[]) => names.findLast(name => otherNames.includes(name)) ?? names[0]
  return prescriptions
    .filter(prescription => !isHerbal(prescription))
    .map(validLinesOf)
    .flatMap(lines =>
      lines
        .filter(line => equals(line.MWeiZhi, 1))
        .map(parent => {
          const subsidiaryLines = lines.filter(
            line => line !== parent && equals(line.ChuFangZH, parent.ChuFangZH)
          )
          const subsidiaryNames = subsidiaryLines
            .map(line => pickKnownName(drugNamesOf(line).slice(0, 2)))
            .toSorted()
          return `现为同组：${[pickKnownName(drugNamesOf(parent)), ...subsidiaryNames].join('、')}`
        })
    )
}

/** Splits at spaces and slashes, but not at the slash of a fraction: "每次1/2片/口服" has two parts. */
const usagePartsOf = (usage: string): string[] => usage.match(/(\d\/(?=\d)|[^ /])+/g) ?? []

const hasSameText = (one: SectionEntry, other: SectionEntry) => one.text === other.text
const isInSamePrescription = (one: SectionEntry, other: SectionEntry) =>
  equals(one.prescriptionId, other.prescriptionId)
/** Many infusion groups have the same solvent. Two are the same group only if they have a drug in common. */
const mayBeSameInfusion = (one: SectionEntry, other: SectionEntry) =>
  !one.drugNames?.length ||
  !other.drugNames?.length ||
  one.drugNames.some(drugName => other.drugNames!.includes(drugName))
const isInSameGroup = (one: SectionEntry, other: SectionEntry) =>
  isInSamePrescription(one, other) && mayBeSameInfusion(one, other)

/** The `sectionEntries` that `otherEntries` lacks or has less often. A move to another prescription doesn't count. */
function findMissingEntries(
  sectionEntries: SectionEntry[],
  otherEntries: SectionEntry[],
  isMatch = hasSameText
): SectionEntry[] {
  const candidates = [...otherEntries]
  const unmatchedEntries = findUnmatchedAndRemoveMatches(
    sectionEntries,
    candidates,
    (entry, other) => hasSameText(entry, other) && isInSameGroup(entry, other)
  )
  return findUnmatchedAndRemoveMatches(unmatchedEntries, candidates, isMatch)
}

/** The lines that the section lacked as last sent or read. A new prescription number doesn't count. */
function findNewEntries(sectionEntries: SectionEntry[], knownEntries: SectionEntry[]): SectionEntry[] {
  const isPrescriptionPresent = (entry: SectionEntry) =>
    !equals(entry.prescriptionId, '', 0) && sectionEntries.some(other => isInSamePrescription(other, entry))
  return findMissingEntries(
    sectionEntries,
    knownEntries,
    (entry, other) =>
      hasSameText(entry, other) && mayBeSameInfusion(entry, other) && !isPrescriptionPresent(other)
  )
}

function describeMainDiagnosis(
  [newMain, ...otherDiagnoses]: SectionEntry[],
  [previousMain]: SectionEntry[]
): string[] {
  const hasMainChanged =
    previousMain &&
    newMain?.text !== previousMain.text &&
    otherDiagnoses.some(entry => entry.name === previousMain.name)
  return hasMainChanged ? [`主要诊断：${newMain.text}（原为${previousMain.text}）`] : []
}

/**
 * Says what a section has gained and lost, compared with `shownSection` on the phone. Where the hospital
 * still has what is in `lastSentOrReadSection`, the text says instead that the phone's change was dropped.
 */
export function describeChanges<S extends Section>(
  name: S,
  section: ClinicVisitRecord[S],
  shownSection: ClinicVisitRecord[S],
  lastSentOrReadSection = shownSection
): string {
  if (!entryConverters[name])
    return describeFieldChanges(
      section as OptionalFields<string>,
      shownSection as OptionalFields<string>
    ).join('；')
  const [currentEntries, shownEntries, lastSentOrReadEntries] = [
    section,
    shownSection,
    lastSentOrReadSection
  ].map(version => entriesOf(name, version))
  const [prescriptions, shownPrescriptions] = [section, shownSection] as PrescriptionRecord[][]
  const changedGroupTexts =
    name === 'M'
      ? findUnmatchedTexts(
          infusionGroupTextsOf(prescriptions, shownPrescriptions),
          infusionGroupTextsOf(shownPrescriptions, prescriptions)
        )
      : []
  const [removedFromPhone, removedSinceSentOrRead] = [shownEntries, lastSentOrReadEntries].map(list =>
    findMissingEntries(list, currentEntries)
  )
  const newEntries = [currentEntries, shownEntries].flatMap(list =>
    findNewEntries(list, lastSentOrReadEntries)
  )

  const gainedTexts = findMissingEntries(currentEntries, shownEntries).map(entry => {
    const { text, isPaid, drugNames } = entry
    const hasSameName = (other: SectionEntry) => other.name === entry.name
    const isSameEntry = (other: SectionEntry) => hasSameName(other) && isInSameGroup(other, entry)
    const describeDifference = (other: SectionEntry) =>
      usagePartsOf(other.text)
        .filter(part => !usagePartsOf(text).includes(part))
        .join('/') || other.text

    const isKeptAtHospital = !newEntries.includes(entry)
    const paidPrefix = isKeptAtHospital && isPaid ? '已收费，' : ''
    const similarEntries = [
      ...removedFromPhone.filter(isSameEntry),
      ...(drugNames?.length ? [] : removedFromPhone.filter(hasSameName))
    ]
    // If the hospital has kept an entry, only something new from the doctor can have been meant to replace it.
    const replacedEntry =
      similarEntries.find(other => newEntries.includes(other) === isKeptAtHospital) ??
      (isKeptAtHospital ? undefined : similarEntries[0])
    if (replacedEntry) {
      removedFromPhone.splice(removedFromPhone.indexOf(replacedEntry), 1)
      return `${text}（${paidPrefix}${isKeptAtHospital ? '未能改为' : '原为'}${describeDifference(replacedEntry)}）`
    }
    if (isKeptAtHospital) return `${paidPrefix}未能去掉：${text}`
    const previousEntry = removedSinceSentOrRead.find(isSameEntry)
    if (!previousEntry) return `新增：${text}`
    return `${shownEntries.some(isSameEntry) ? '' : '未能去掉：'}${text}（原为${describeDifference(previousEntry)}）`
  })

  const wasSentOrRead = (entry: SectionEntry) =>
    lastSentOrReadEntries.some(other => other.name === entry.name && isInSamePrescription(other, entry))
  return [
    ...(name === 'A' ? describeMainDiagnosis(currentEntries, shownEntries) : []),
    ...gainedTexts,
    ...changedGroupTexts,
    ...removedFromPhone.map(entry => `${wasSentOrRead(entry) ? '已去掉' : '未能加入'}：${entry.text}`)
  ].join('\n')
}
