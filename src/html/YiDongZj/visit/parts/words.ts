import type { Section } from '@/kit/visit/visitSections'
import { asText, equals } from '@/script/serviceValue'
import type {
  ClinicVisitRecord,
  OptionalFields,
  PrescriptionItem,
  PrescriptionRecord
} from '@/script/rows/visit'
import { isHerbal, joinWithSlash, validLinesOf, withUnit } from '../../parts/prescription'
import { entrySectionNames, isSame, fieldTitles, findUnmatchedAndRemoveMatches } from './compare'
import { entriesOf, type SectionEntry } from './entries'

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

const describeGroupChanges = (
  prescriptions: PrescriptionRecord[],
  shownPrescriptions: PrescriptionRecord[]
) =>
  findUnmatchedTexts(
    infusionGroupTextsOf(prescriptions, shownPrescriptions),
    infusionGroupTextsOf(shownPrescriptions, prescriptions)
  )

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

/** An entry that a section has gained, and the one on the phone that gives way to it. */
interface Gain {
  entry: SectionEntry
  replacedEntry?: SectionEntry
}

/** What `entry` replaces. `isNew` is true of an entry that the section lacked when it was last sent or read. */
function findReplacedEntry(
  entry: SectionEntry,
  lostEntries: SectionEntry[],
  isNew: (entry: SectionEntry) => boolean
): SectionEntry | undefined {
  const entriesWithSameName = lostEntries.filter(other => other.name === entry.name)
  const similarEntries = [
    ...entriesWithSameName.filter(other => isInSameGroup(other, entry)),
    ...(entry.drugNames?.length ? [] : entriesWithSameName)
  ]
  // If the hospital has kept an entry, only something new from the doctor can have been meant to replace it.
  return (
    similarEntries.find(other => isNew(other) !== isNew(entry)) ??
    (isNew(entry) ? similarEntries[0] : undefined)
  )
}

/** Says of each gained entry what it replaces. `losses` are the lost entries that nothing replaces. */
function pairReplacements(
  gainedEntries: SectionEntry[],
  lostEntries: SectionEntry[],
  isNew: (entry: SectionEntry) => boolean
) {
  const losses = [...lostEntries]
  const gains = gainedEntries.map((entry): Gain => {
    const replacedEntry = findReplacedEntry(entry, losses, isNew)
    if (replacedEntry) losses.splice(losses.indexOf(replacedEntry), 1)
    return { entry, replacedEntry }
  })
  return { gains, losses }
}

/** The parts of the other entry's usage that `entry` lacks. */
const differenceText = (other: SectionEntry, entry: SectionEntry) =>
  usagePartsOf(other.text)
    .filter(part => !usagePartsOf(entry.text).includes(part))
    .join('/') || other.text

/** For an entry that the hospital has kept, although it was changed or removed on the phone. */
function describeKeptEntry({ entry, replacedEntry }: Gain): string {
  const reason = entry.isPaid ? '已收费，' : ''
  return replacedEntry
    ? `${entry.text}（${reason}未能改为${differenceText(replacedEntry, entry)}）`
    : `${reason}未能去掉：${entry.text}`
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
  if (!entrySectionNames.includes(name))
    return describeFieldChanges(
      section as OptionalFields<string>,
      shownSection as OptionalFields<string>
    ).join('；')
  const [currentEntries, shownEntries, lastSentOrReadEntries] = [
    section,
    shownSection,
    lastSentOrReadSection
  ].map(version => entriesOf(name, version))
  const newEntries = [currentEntries, shownEntries].flatMap(list =>
    findNewEntries(list, lastSentOrReadEntries)
  )
  const isNew = (entry: SectionEntry) => newEntries.includes(entry)
  const { gains, losses } = pairReplacements(
    findMissingEntries(currentEntries, shownEntries),
    findMissingEntries(shownEntries, currentEntries),
    isNew
  )
  const removedSinceSentOrRead = findMissingEntries(lastSentOrReadEntries, currentEntries)

  function describeNewEntry({ entry, replacedEntry }: Gain): string {
    const isSameEntry = (other: SectionEntry) => other.name === entry.name && isInSameGroup(other, entry)
    const previousEntry = replacedEntry ?? removedSinceSentOrRead.find(isSameEntry)
    if (!previousEntry) return `新增：${entry.text}`
    const wasRemovedOnPhone = !replacedEntry && !shownEntries.some(isSameEntry)
    return `${wasRemovedOnPhone ? '未能去掉：' : ''}${entry.text}（原为${differenceText(previousEntry, entry)}）`
  }
  function describeLoss(entry: SectionEntry): string {
    const wasSentOrRead = lastSentOrReadEntries.some(
      other => other.name === entry.name && isInSamePrescription(other, entry)
    )
    return `${wasSentOrRead ? '已去掉' : '未能加入'}：${entry.text}`
  }
  return [
    ...(name === 'A' ? describeMainDiagnosis(currentEntries, shownEntries) : []),
    ...gains.map(gain => (isNew(gain.entry) ? describeNewEntry(gain) : describeKeptEntry(gain))),
    ...(name === 'M'
      ? describeGroupChanges(section as PrescriptionRecord[], shownSection as PrescriptionRecord[])
      : []),
    ...losses.map(describeLoss)
  ].join('\n')
}
