import { moneyText } from '@/kit/orders/fees'
import { plainNumberText } from '@/kit/record/orders'
import { chargedText, isCharged } from '@/kit/visit/charged'
import { asNumber, asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'

export const isHerbal = (prescription: PrescriptionRecord) => equals(prescription.ChuFangLX, 4)

/** The route of a drug that is given together with another one, its parent. */
export const subsidiaryRoute = { YingWenMC: '99', ZhongWenMC: '副药', PinYinMa: 'FY' }

const numberOrZero = (value: ServiceValue) => asNumber(value) ?? 0
const isEmptyOrZero = (value: ServiceValue) => equals(value, '', 0)

export const isSubsidiary = (line: PrescriptionItem) =>
  !isEmptyOrZero(line.FuYiZID) || equals(line.GeiYaoFSMC, subsidiaryRoute.ZhongWenMC)

/** A void drug, prescription or diagnosis stays on record, but is neither taken nor paid for. */
export const isVoid = ({ ZuoFeiBZ }: { ZuoFeiBZ?: ServiceValue }) => equals(ZuoFeiBZ, 1)
export const voidText = '已作废,不允许修改'

/** What makes a prescription read-only. */
export const lockRulesOf = (prescription: PrescriptionRecord): [boolean, string][] => [
  [isCharged(prescription), chargedText],
  [isVoid(prescription), voidText]
]

/** Whether the phone shows this type of prescription. Other types are kept and saved unseen. */
export const isShownOnPhone = ({ ChuFangLX }: Pick<PrescriptionRecord, 'ChuFangLX'>) =>
  equals(ChuFangLX, '', 1, 2, 4)

/** A service may leave the list out. */
export const linesOf = (prescription: PrescriptionRecord) => prescription.YiShengJZMXList || []

export const validLinesOf = (prescription: PrescriptionRecord) =>
  isVoid(prescription) ? [] : linesOf(prescription).filter(line => !isVoid(line))

/** The keypad also lets "1..5" and "." through. */
export const isValidNumber = (text: ServiceValue) => /^(\d+\.?\d*|\.\d+)$/.test(asText(text))

/** Turns "7.0" into "7" and ".5" into "0.5". What isn't a number stays as it is. */
export const toPlainNumber = <Value extends ServiceValue>(value: Value): Value | string =>
  typeof value === 'string' && isValidNumber(value.trim()) ? plainNumberText(value) : value

/** Returns '' without an amount, even if there is a unit. */
export const withUnit = (amount: ServiceValue, unit: ServiceValue) =>
  asText(amount) && asText(amount) + asText(unit)

export const joinWithSlash = (...parts: ServiceValue[]) => parts.map(asText).filter(Boolean).join('/')

/** "每次0.5片/口服/每日一次/7天" */
export function usageText(line: PrescriptionItem): string {
  const dose = withUnit(line.YiCiJL, line.YiCiJLDW)
  return joinWithSlash(dose && `每次${dose}`, line.GeiYaoFSMC, line.PinCiMC, withUnit(line.YongYaoTS, '天'))
}

const withPlainNumbers = (line: PrescriptionItem): PrescriptionItem => ({
  ...line,
  YiCiJL: toPlainNumber(line.YiCiJL),
  ShuLiang: toPlainNumber(line.ShuLiang),
  YongYaoTS: toPlainNumber(line.YongYaoTS)
})

type DrugGroup = PrescriptionItem[]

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
  // If the parent has been voided, the subsidiary drug joins no other group.
  if (
    sameGroup ||
    sortedLines.some(
      other => isNamedParent(other) && isVoid(other) !== isVoid(line) && hasSameGroupNumber(other, line)
    )
  )
    return sameGroup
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

/**
 * Splits a prescription into groups that are given together, each beginning with the parent. Drugs without a number
 * come last. All herbs are one group. The same drug twice in a row makes two, unless it is subsidiary.
 */
function groupsOf(prescription: PrescriptionRecord): DrugGroup[] {
  const isHerbalPrescription = isHerbal(prescription)
  const sortedLines = linesOf(prescription).map(withPlainNumbers)
  if (!isHerbalPrescription)
    sortedLines.sort((one, other) => +isEmptyOrZero(one.ChuFangZH) - +isEmptyOrZero(other.ChuFangZH))
  const groups: DrugGroup[] = []
  for (const line of sortedLines.filter(one => isHerbalPrescription || !isSubsidiary(one))) {
    const group = isHerbalPrescription
      ? groups.at(-1)
      : groups.findLast(([parent]) => isSameGroup(parent, line))
    if (group && !equals(group.at(-1)!.YaoPinID, line.YaoPinID)) group.push(line)
    else groups.push([line])
  }
  if (isHerbalPrescription) return groups

  const parentGroups = [...groups]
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

function herbPriceOf({ YaoPinJG, YiCiJL, YiCiJLDW, BaoZhuangDW, BaoZhuangLiang }: PrescriptionItem) {
  if (!numberOrZero(BaoZhuangLiang)) return 0
  return (
    (numberOrZero(YaoPinJG) * numberOrZero(YiCiJL)) /
    (equals(YiCiJLDW, BaoZhuangDW) ? 1 : numberOrZero(BaoZhuangLiang))
  )
}

/** Packages are rounded line by line, herbs only in the sum. */
export function totalPriceOf(prescription: PrescriptionRecord): ServiceValue {
  const { ChuFangLX, ChuFangJE, ZhongYaoTS } = prescription
  const lines = validLinesOf(prescription)
  if (equals(ChuFangLX, 1, 2))
    return lines.reduce<ServiceValue>(
      (sum, line) => moneyText(numberOrZero(sum) + numberOrZero(line.YaoPinJG) * numberOrZero(line.ShuLiang)),
      0
    )
  if (!isHerbal(prescription) || equals(ZhongYaoTS, '')) return ChuFangJE
  return moneyText(lines.reduce((sum, line) => sum + herbPriceOf(line), 0) * numberOrZero(ZhongYaoTS))
}

export const withTotalPrice = (prescription: PrescriptionRecord): PrescriptionRecord => ({
  ...prescription,
  ChuFangJE: totalPriceOf(prescription)
})

/** Scales a quantity when what it depends on changes. Returns '' if that can't be worked out. */
export function scaleQuantity(
  quantity: ServiceValue,
  previousBasis: ServiceValue,
  newBasis: ServiceValue
): ServiceValue {
  if (equals(previousBasis, newBasis)) return quantity
  const result = (numberOrZero(quantity) * numberOrZero(newBasis)) / numberOrZero(previousBasis)
  return result && Number.isFinite(result) ? String(+result.toFixed(4)) : ''
}

/** Whether the pharmacy decocts the herbs: "1", "0", or '' while nobody has said. */
export function decoctionFlagOf({ DaiJianBZ, DaiJianTS }: PrescriptionRecord): string {
  if (!equals(DaiJianBZ, '')) return asText(DaiJianBZ)
  return isEmptyOrZero(DaiJianTS) ? '' : '1'
}

/** "7贴/代煎/水煎服" */
export const herbalUsageText = (prescription: PrescriptionRecord) =>
  joinWithSlash(
    withUnit(prescription.ZhongYaoTS, '贴'),
    equals(decoctionFlagOf(prescription), 1) ? '代煎' : '',
    prescription.YaoPinTSFFMC
  )
