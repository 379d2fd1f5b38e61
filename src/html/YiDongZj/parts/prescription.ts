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

/** A voided drug, prescription or diagnosis stays on record. Nobody takes or pays for what is void. */
export const isVoid = ({ ZuoFeiBZ }: { ZuoFeiBZ?: Loose }) => is(ZuoFeiBZ, 1)
export const voidText = '已作废,不允许修改'

/** Why a prescription can only be read. */
export const locksOf = (prescription: PrescriptionRecord): [boolean, string][] => [
  [isCharged(prescription), chargedText],
  [isVoid(prescription), voidText]
]

/** Others are kept and saved, but nobody sees them here. */
export const hasCard = ({ ChuFangLX }: Pick<PrescriptionRecord, 'ChuFangLX'>) => is(ChuFangLX, '', 1, 2, 4)

/** A service may leave the list out. */
export const linesOf = (prescription: PrescriptionRecord) => prescription.YiShengJZMXList || []

export const validLines = (prescription: PrescriptionRecord) =>
  isVoid(prescription) ? [] : linesOf(prescription).filter(line => !isVoid(line))

/** The keypad lets any text through: "1..5" and "." are none. */
export const isDecimal = (text: Loose) => /^(\d+\.?\d*|\.\d+)$/.test(asText(text))

/** `doseText` of what is a number within a text; all else stays as it is. */
export const plain = <Value extends Loose>(value: Value): Value | string =>
  typeof value === 'string' && isDecimal(value.trim()) ? doseText(value) : value

/** '' without a number, whatever its unit. */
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

/** An absent group number, '' and 0 are none. */
const hasSameNumber = (one: PrescriptionItem, other: PrescriptionItem) =>
  !isNone(one.ChuFangZH) && is(one.ChuFangZH, other.ChuFangZH)

const isSameGroup = (one: PrescriptionItem, other: PrescriptionItem) =>
  hasSameNumber(one, other) && isVoid(one) === isVoid(other)

/** The group of the drug that a subsidiary one is given with; of equal ones, that right before it. */
function parentGroup(line: PrescriptionItem, groups: Group[], order: PrescriptionItem[]) {
  const isNamed = (one: PrescriptionItem) => !isNone(line.FuYiZID) && is(one.YaoPinJGID, line.FuYiZID)
  const named = groups.filter(([head]) => isNamed(head) && isVoid(head) === isVoid(line))
  const own = named.find(([head]) => isSameGroup(head, line))
  // Where its own one has been voided, it is given with no other.
  if (own || order.some(one => isNamed(one) && isVoid(one) !== isVoid(line) && hasSameNumber(one, line)))
    return own
  return (
    named.findLast(([head]) => order.indexOf(head) < order.indexOf(line)) ??
    named[0] ??
    groups.findLast(([head]) => isSameGroup(head, line))
  )
}

/** A hospital may sort by these numbers, so that a parent has the lowest of its group. */
function inOrder(group: Group): Group {
  const numbers = group.map(line => line.ShunXuHao).sort((one, other) => number(one) - number(other))
  return group.map((line, at) => ({ ...line, ShunXuHao: numbers[at] }))
}

/** A link to a drug that is gone would join the next one of its kind. */
const withoutLostLink = (group: Group): Group =>
  group.length > 1 || isNone(group[0].FuYiZID) || isVoid(group[0]) ? group : [{ ...group[0], FuYiZID: '' }]

/**
 * What is given together, the parent first; groups without a number come last. The herbs of a prescription are one
 * group. The same drug twice in a row makes two, unless it is subsidiary.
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

const withPlaces = (group: Group) =>
  group.map((line, at) => {
    const [goesOn, ends] = at ? ['2', '3'] : ['1', '0']
    return { ...line, MWeiZhi: at < group.length - 1 ? goesOn : ends }
  })

/** A group number of its own: the price id, unless another group has it, such as one that a save has numbered. */
export function ownGroup(key: Loose, others: PrescriptionItem[]): Loose {
  const isTaken = isNone(key) || others.some(other => is(other.ChuFangZH, key))
  return isTaken ? ownGroup(`${asText(key)}+`, others) : key
}

/** Group by group, each line marked with its place. Every group has a number, so that a drug can join it. */
export function grouped(prescription: PrescriptionRecord): PrescriptionItem[] {
  const lines = linesOf(prescription)
  return groupsOf(prescription).reduce<PrescriptionItem[]>((done, group) => {
    const [{ ChuFangZH, YaoPinJGID }] = group
    const isFree = !isNone(ChuFangZH) && !done.some(line => is(line.ChuFangZH, ChuFangZH))
    const number = isFree || isHerbal(prescription) ? ChuFangZH : ownGroup(YaoPinJGID, [...lines, ...done])
    return [...done, ...withPlaces(group).map(line => ({ ...line, ChuFangZH: number }))]
  }, [])
}

/** In groups, and with plain numbers of doses, so that 7 and "7.0" are the same. */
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

/** One of a grouped prescription's parents with the doses of what is given with it, which tell equal bags apart. */
export const mixtureOf = (parent: PrescriptionItem, lines: PrescriptionItem[]) =>
  [
    asText(parent.YaoPinMC),
    ...lines
      .filter(line => is(line.MWeiZhi, 2, 3) && is(line.ChuFangZH, parent.ChuFangZH))
      .map(line => `${asText(line.YaoPinMC)} ${withUnit(line.YiCiJL, line.YiCiJLDW)}`.trim())
  ].join(' + ')

/** As it is saved: the groups counted from 1. */
export const withGroupNumbers = (prescription: PrescriptionRecord): PrescriptionRecord => ({
  ...prescription,
  YiShengJZMXList: groupsOf(prescription).flatMap((group, at) =>
    withPlaces(group).map(line => ({ ...line, ChuFangZH: at + 1 }))
  )
})

function herbPrice({ YaoPinJG, YiCiJL, YiCiJLDW, BaoZhuangDW, BaoZhuangLiang }: PrescriptionItem) {
  if (!number(BaoZhuangLiang)) return 0
  return (number(YaoPinJG) * number(YiCiJL)) / (is(YiCiJLDW, BaoZhuangDW) ? 1 : number(BaoZhuangLiang))
}

/** Packages are rounded line by line, herbs at the end. */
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

/** A quantity after that which it follows from has changed; '' if nobody can tell. */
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
