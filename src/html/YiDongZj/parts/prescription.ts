import { money } from '@/kit/orders/fees'
import { doseText } from '@/kit/record/orders'
import { chargedText, isCharged } from '@/kit/visit/charged'
import { asNumber, asText, is, type Loose } from '@/script/loose'
import type { PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'

export const isHerbal = (prescription: PrescriptionRecord) => is(prescription.ChuFangLX, 4)

/** The route of a drug that is given together with another one, its parent. */
export const subsidiaryRoute = { YingWenMC: '99', ZhongWenMC: '副药', PinYinMa: 'FY' }

const number = (value: Loose) => asNumber(value) ?? 0
const isNone = (id: Loose) => is(id, '', 0)

export const isSubsidiary = (line: PrescriptionItem) =>
  !isNone(line.FuYiZID) || line.GeiYaoFSMC === subsidiaryRoute.ZhongWenMC

/** A void drug, prescription or diagnosis stays on record, but is neither taken nor paid for. */
export const isVoid = ({ ZuoFeiBZ }: { ZuoFeiBZ?: Loose }) => is(ZuoFeiBZ, 1)
export const voidText = '已作废,不允许修改'

/** What makes a prescription read-only. */
export const locksOf = (prescription: PrescriptionRecord): [boolean, string][] => [
  [isCharged(prescription), chargedText],
  [isVoid(prescription), voidText]
]

/** Whether the phone shows this type of prescription. Other types are kept and saved unseen. */
export const hasCard = ({ ChuFangLX }: Pick<PrescriptionRecord, 'ChuFangLX'>) => is(ChuFangLX, '', 1, 2, 4)

/** A service may leave the list out. */
export const linesOf = (prescription: PrescriptionRecord) => prescription.YiShengJZMXList || []

export const validLines = (prescription: PrescriptionRecord) =>
  isVoid(prescription) ? [] : linesOf(prescription).filter(line => !isVoid(line))

/** The keypad also lets "1..5" and "." through. */
export const isDecimal = (text: Loose) => /^(\d+\.?\d*|\.\d+)$/.test(asText(text))

/** Turns "7.0" into "7" and ".5" into "0.5". What isn't a number stays as it is. */
export const plain = <Value extends Loose>(value: Value): Value | string =>
  typeof value === 'string' && isDecimal(value.trim()) ? doseText(value) : value

/** Returns '' without an amount, even if there is a unit. */
export const withUnit = (amount: Loose, unit: Loose) => asText(amount) && asText(amount) + asText(unit)

export const joined = (...parts: Loose[]) => parts.map(asText).filter(Boolean).join('/')

/** "每次0.5片/口服/每日一次/7天" */
export function usageText(line: PrescriptionItem): string {
  const dose = withUnit(line.YiCiJL, line.YiCiJLDW)
  return joined(dose && `每次${dose}`, line.GeiYaoFSMC, line.PinCiMC, withUnit(line.YongYaoTS, '天'))
}

const withPlainNumbers = (line: PrescriptionItem): PrescriptionItem => ({
  ...line,
  YiCiJL: plain(line.YiCiJL),
  ShuLiang: plain(line.ShuLiang),
  YongYaoTS: plain(line.YongYaoTS)
})

type Group = PrescriptionItem[]

/** A missing group number, '' and 0 mean no group. */
const hasSameNumber = (one: PrescriptionItem, other: PrescriptionItem) =>
  !isNone(one.ChuFangZH) && is(one.ChuFangZH, other.ChuFangZH)

const isSameGroup = (one: PrescriptionItem, other: PrescriptionItem) =>
  hasSameNumber(one, other) && isVoid(one) === isVoid(other)

/** The group of a subsidiary drug's parent: of equal drugs one in the same group, else the last one before it. */
function parentGroup(line: PrescriptionItem, groups: Group[], order: PrescriptionItem[]) {
  const isNamed = (one: PrescriptionItem) => !isNone(line.FuYiZID) && is(one.YaoPinJGID, line.FuYiZID)
  const named = groups.filter(([head]) => isNamed(head) && isVoid(head) === isVoid(line))
  const match = named.find(([head]) => isSameGroup(head, line))
  // If the parent has been voided, the subsidiary drug joins no other group.
  if (match || order.some(one => isNamed(one) && isVoid(one) !== isVoid(line) && hasSameNumber(one, line)))
    return match
  return (
    named.findLast(([head]) => order.indexOf(head) < order.indexOf(line)) ??
    named[0] ??
    groups.findLast(([head]) => isSameGroup(head, line))
  )
}

/** Gives the parent the lowest `ShunXuHao` of its group, because a hospital may sort by that. */
function inOrder(group: Group): Group {
  const numbers = group.map(line => line.ShunXuHao).sort((one, other) => number(one) - number(other))
  return group.map((line, at) => ({ ...line, ShunXuHao: numbers[at] }))
}

/** Removes the link to a parent that is gone. Otherwise the line would join that drug if it is added again. */
const withoutLostLink = (group: Group): Group =>
  group.length > 1 || isNone(group[0].FuYiZID) || isVoid(group[0]) ? group : [{ ...group[0], FuYiZID: '' }]

/**
 * Splits a prescription into groups that are given together, each beginning with the parent. Drugs without a number
 * come last. All herbs are one group. The same drug twice in a row makes two, unless it is subsidiary.
 */
function groupsOf(prescription: PrescriptionRecord): Group[] {
  const isHerb = isHerbal(prescription)
  const order = linesOf(prescription).map(withPlainNumbers)
  if (!isHerb) order.sort((one, other) => +isNone(one.ChuFangZH) - +isNone(other.ChuFangZH))
  const groups: Group[] = []
  for (const line of order.filter(one => isHerb || !isSubsidiary(one))) {
    const group = isHerb ? groups.at(-1) : groups.findLast(([head]) => isSameGroup(head, line))
    if (group && !is(group.at(-1)!.YaoPinID, line.YaoPinID)) group.push(line)
    else groups.push([line])
  }
  if (isHerb) return groups

  const parents = [...groups]
  for (const line of order.filter(isSubsidiary)) {
    const group = parentGroup(line, parents, order)
    if (group) group.push(line)
    else groups.push([line])
  }
  const first = (group: Group) => Math.min(...group.map(line => order.indexOf(line)))
  return groups
    .sort((one, other) => first(one) - first(other))
    .map(inOrder)
    .map(withoutLostLink)
}

const withPositions = (group: Group) =>
  group.map((line, at) => {
    const [followed, last] = at ? ['2', '3'] : ['1', '0']
    return { ...line, MWeiZhi: at < group.length - 1 ? followed : last }
  })

/** Makes a group number from `key`, a price id. A group that was numbered by a save may already have that number. */
export function unusedGroupNumber(key: Loose, others: PrescriptionItem[]): Loose {
  const isTaken = isNone(key) || others.some(other => is(other.ChuFangZH, key))
  return isTaken ? unusedGroupNumber(`${asText(key)}+`, others) : key
}

/** The lines by group, each marked with its position. Every group but herbs has a number, so that drugs can join. */
export function grouped(prescription: PrescriptionRecord): PrescriptionItem[] {
  const lines = linesOf(prescription)
  return groupsOf(prescription).reduce<PrescriptionItem[]>((done, group) => {
    const [{ ChuFangZH, YaoPinJGID }] = group
    const isFree = !isNone(ChuFangZH) && !done.some(line => is(line.ChuFangZH, ChuFangZH))
    const number =
      isFree || isHerbal(prescription) ? ChuFangZH : unusedGroupNumber(YaoPinJGID, [...lines, ...done])
    return [...done, ...withPositions(group).map(line => ({ ...line, ChuFangZH: number }))]
  }, [])
}

/** Sorted into groups, with plain numbers of doses, so that 7 and "7.0" are the same. */
export const tidiedPrescription = (prescription: PrescriptionRecord): PrescriptionRecord => ({
  ...prescription,
  ZhongYaoTS: plain(prescription.ZhongYaoTS),
  TieShu: plain(prescription.TieShu),
  DaiJianTS: plain(prescription.DaiJianTS),
  YiShengJZMXList: grouped(prescription)
})

/** The drug that a line of a grouped prescription is given with. */
export const parentOf = (lines: PrescriptionItem[], at: number) =>
  is(lines.at(at)?.MWeiZhi, 2, 3) ? lines.slice(0, at).findLast(line => is(line.MWeiZhi, 1)) : undefined

/** Names an infusion with the drugs in it and their doses, because several may have the same solvent. */
export const mixtureOf = (parent: PrescriptionItem, lines: PrescriptionItem[]) =>
  [
    asText(parent.YaoPinMC),
    ...lines
      .filter(line => is(line.MWeiZhi, 2, 3) && is(line.ChuFangZH, parent.ChuFangZH))
      .map(line => `${asText(line.YaoPinMC)} ${withUnit(line.YiCiJL, line.YiCiJLDW)}`.trim())
  ].join(' + ')

/** As it is saved, with the groups numbered from 1. */
export const withGroupNumbers = (prescription: PrescriptionRecord): PrescriptionRecord => ({
  ...prescription,
  YiShengJZMXList: groupsOf(prescription).flatMap((group, at) =>
    withPositions(group).map(line => ({ ...line, ChuFangZH: at + 1 }))
  )
})

function herbPrice({ YaoPinJG, YiCiJL, YiCiJLDW, BaoZhuangDW, BaoZhuangLiang }: PrescriptionItem) {
  if (!number(BaoZhuangLiang)) return 0
  return (number(YaoPinJG) * number(YiCiJL)) / (is(YiCiJLDW, BaoZhuangDW) ? 1 : number(BaoZhuangLiang))
}

/** Packages are rounded line by line, herbs only in the sum. */
export function amountOf(prescription: PrescriptionRecord): Loose {
  const { ChuFangLX, ChuFangJE, ZhongYaoTS } = prescription
  const lines = validLines(prescription)
  if (is(ChuFangLX, 1, 2))
    return lines.reduce<Loose>(
      (sum, line) => money(number(sum) + number(line.YaoPinJG) * number(line.ShuLiang)),
      0
    )
  if (!isHerbal(prescription) || is(ZhongYaoTS, '')) return ChuFangJE
  return money(lines.reduce((sum, line) => sum + herbPrice(line), 0) * number(ZhongYaoTS))
}

export const priced = (prescription: PrescriptionRecord): PrescriptionRecord => ({
  ...prescription,
  ChuFangJE: amountOf(prescription)
})

/** Scales a quantity when what it depends on changes. Returns '' if that can't be worked out. */
export function inProportion(quantity: Loose, from: Loose, to: Loose): Loose {
  if (is(from, to)) return quantity
  const result = (number(quantity) * number(to)) / number(from)
  return result && Number.isFinite(result) ? String(+result.toFixed(4)) : ''
}

/** Whether the pharmacy decocts the herbs: "1", "0", or '' while nobody has said. */
export function decoctionOf({ DaiJianBZ, DaiJianTS }: PrescriptionRecord): string {
  if (!is(DaiJianBZ, '')) return asText(DaiJianBZ)
  return isNone(DaiJianTS) ? '' : '1'
}

/** "7贴/代煎/水煎服" */
export const dosesText = (prescription: PrescriptionRecord) =>
  joined(
    withUnit(prescription.ZhongYaoTS, '贴'),
    is(decoctionOf(prescription), 1) ? '代煎' : '',
    prescription.YaoPinTSFFMC
  )
