import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'
import {
  isEmptyOrZero,
  isHerbal,
  isSubsidiary,
  isVoid,
  linesOf,
  numberOrZero,
  toPlainNumber,
  withUnit
} from './prescription'

/** Drugs that are given together. The first is the parent, such as an infusion's solvent. */
type DrugGroup = PrescriptionItem[]

const withPlainNumbers = (line: PrescriptionItem): PrescriptionItem => ({
  ...line,
  YiCiJL: toPlainNumber(line.YiCiJL),
  ShuLiang: toPlainNumber(line.ShuLiang),
  YongYaoTS: toPlainNumber(line.YongYaoTS)
})

/** A missing group number, '' and 0 mean no group. */
const hasSameGroupNumber = (one: PrescriptionItem, other: PrescriptionItem) =>
  !isEmptyOrZero(one.ChuFangZH) && equals(one.ChuFangZH, other.ChuFangZH)

const isSameGroup = (one: PrescriptionItem, other: PrescriptionItem) =>
  hasSameGroupNumber(one, other) && isVoid(one) === isVoid(other)

/** The group of a subsidiary drug's parent: of equal drugs one in the same group, else the last one before it. */
function findParentGroup(line: PrescriptionItem, groups: DrugGroup[], sortedLines: PrescriptionItem[]) {
  const isNamedParent = (other: PrescriptionItem) =>
    !isEmptyOrZero(line.FuYiZID) && equals(other.YaoPinJGID, line.FuYiZID)
  const namedGroups = groups.filter(([parent]) => isNamedParent(parent) && isVoid(parent) === isVoid(line))
  const sameGroup = namedGroups.find(([parent]) => isSameGroup(parent, line))
  if (sameGroup) return sameGroup
  // If only one of the two has been voided, the subsidiary drug joins no other group.
  const isSeparatedFromParent = sortedLines.some(
    other => isNamedParent(other) && isVoid(other) !== isVoid(line) && hasSameGroupNumber(other, line)
  )
  if (isSeparatedFromParent) return undefined
  return (
    namedGroups.findLast(([parent]) => sortedLines.indexOf(parent) < sortedLines.indexOf(line)) ??
    namedGroups[0] ??
    groups.findLast(([parent]) => isSameGroup(parent, line))
  )
}

/** Gives the parent the lowest `ShunXuHao` of its group, because a hospital may sort by that. */
function withSortedSequence(group: DrugGroup): DrugGroup {
  const sequenceNumbers = group
    .map(line => line.ShunXuHao)
    .sort((one, other) => numberOrZero(one) - numberOrZero(other))
  return group.map((line, index) => ({ ...line, ShunXuHao: sequenceNumbers[index] }))
}

/** Removes the link to a parent that is gone. Otherwise the line would join that drug if it is added again. */
const withoutLostParentId = (group: DrugGroup): DrugGroup =>
  group.length > 1 || isEmptyOrZero(group[0].FuYiZID) || isVoid(group[0])
    ? group
    : [{ ...group[0], FuYiZID: '' }]

/** Adds a line to a group, or begins another one if there is none or it ends with the same drug. */
function addOrBeginGroup(groups: DrugGroup[], group: DrugGroup | undefined, line: PrescriptionItem) {
  if (group && !equals(group.at(-1)!.YaoPinID, line.YaoPinID)) group.push(line)
  else groups.push([line])
}

/** All herbs are one group, unless the same one comes twice in a row. */
function groupHerbs(lines: PrescriptionItem[]): DrugGroup[] {
  const groups: DrugGroup[] = []
  for (const line of lines) addOrBeginGroup(groups, groups.at(-1), line)
  return groups
}

/** Drugs without a number come last. The same drug twice in a row makes two groups, unless it is subsidiary. */
function groupDrugs(lines: PrescriptionItem[]): DrugGroup[] {
  const sortedLines = lines.toSorted(
    (one, other) => +isEmptyOrZero(one.ChuFangZH) - +isEmptyOrZero(other.ChuFangZH)
  )
  const parentGroups: DrugGroup[] = []
  for (const line of sortedLines.filter(one => !isSubsidiary(one))) {
    const group = parentGroups.findLast(([parent]) => isSameGroup(parent, line))
    addOrBeginGroup(parentGroups, group, line)
  }
  const groups = [...parentGroups]
  for (const line of sortedLines.filter(isSubsidiary)) {
    const group = findParentGroup(line, parentGroups, sortedLines)
    if (group) group.push(line)
    else groups.push([line])
  }
  const firstIndexOf = (group: DrugGroup) => Math.min(...group.map(line => sortedLines.indexOf(line)))
  return groups
    .sort((one, other) => firstIndexOf(one) - firstIndexOf(other))
    .map(withSortedSequence)
    .map(withoutLostParentId)
}

/** Splits a prescription into groups that are given together. */
const groupsOf = (prescription: PrescriptionRecord): DrugGroup[] =>
  (isHerbal(prescription) ? groupHerbs : groupDrugs)(linesOf(prescription).map(withPlainNumbers))

const withPositions = (group: DrugGroup) =>
  group.map((line, index) => {
    const [positionIfFollowed, positionIfLast] = index ? ['2', '3'] : ['1', '0']
    return { ...line, MWeiZhi: index < group.length - 1 ? positionIfFollowed : positionIfLast }
  })

/** Makes a group number from `baseNumber`, a price id. A group that was numbered by a save may already have that number. */
export function unusedGroupNumber(baseNumber: ServiceValue, otherLines: PrescriptionItem[]): ServiceValue {
  const isTaken = isEmptyOrZero(baseNumber) || otherLines.some(other => equals(other.ChuFangZH, baseNumber))
  return isTaken ? unusedGroupNumber(`${asText(baseNumber)}+`, otherLines) : baseNumber
}

/** The lines by group, each marked with its position. Every group but herbs has a number, so that drugs can join. */
export function groupedLinesOf(prescription: PrescriptionRecord): PrescriptionItem[] {
  const lines = linesOf(prescription)
  return groupsOf(prescription).reduce<PrescriptionItem[]>((groupedLines, group) => {
    const [{ ChuFangZH, YaoPinJGID }] = group
    const isNumberFree =
      !isEmptyOrZero(ChuFangZH) && !groupedLines.some(line => equals(line.ChuFangZH, ChuFangZH))
    const groupNumber =
      isNumberFree || isHerbal(prescription)
        ? ChuFangZH
        : unusedGroupNumber(YaoPinJGID, [...lines, ...groupedLines])
    return [...groupedLines, ...withPositions(group).map(line => ({ ...line, ChuFangZH: groupNumber }))]
  }, [])
}

/** Sorted into groups, with plain numbers of doses, so that 7 and "7.0" are the same. */
export const tidyPrescription = (prescription: PrescriptionRecord): PrescriptionRecord => ({
  ...prescription,
  ZhongYaoTS: toPlainNumber(prescription.ZhongYaoTS),
  TieShu: toPlainNumber(prescription.TieShu),
  DaiJianTS: toPlainNumber(prescription.DaiJianTS),
  YiShengJZMXList: groupedLinesOf(prescription)
})

/** The drug that a line of a grouped prescription is given with. */
export const parentLineOf = (lines: PrescriptionItem[], index: number) =>
  equals(lines.at(index)?.MWeiZhi, 2, 3)
    ? lines.slice(0, index).findLast(line => equals(line.MWeiZhi, 1))
    : undefined

/** Names an infusion with the drugs in it and their doses, because several may have the same solvent. */
export const mixtureText = (parent: PrescriptionItem, lines: PrescriptionItem[]) =>
  [
    asText(parent.YaoPinMC),
    ...lines
      .filter(line => equals(line.MWeiZhi, 2, 3) && equals(line.ChuFangZH, parent.ChuFangZH))
      .map(line => `${asText(line.YaoPinMC)} ${withUnit(line.YiCiJL, line.YiCiJLDW)}`.trim())
  ].join(' + ')

/** As it is saved, with the groups numbered from 1. */
export const withGroupNumbers = (prescription: PrescriptionRecord): PrescriptionRecord => ({
  ...prescription,
  YiShengJZMXList: groupsOf(prescription).flatMap((group, index) =>
    withPositions(group).map(line => ({ ...line, ChuFangZH: index + 1 }))
  )
})
