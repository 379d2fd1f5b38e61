import { money } from '@/kit/orders/fees'
import { asNumber, asText, is, type Loose } from '@/script/loose'
import type { PrescriptionItem, PrescriptionRecord } from '@/script/rows/visit'

export const isHerbal = (prescription: PrescriptionRecord) => is(prescription.ChuFangLX, 4)

/** The route of a drug that is given together with another one, its parent. */
export const subsidiaryRoute = { YingWenMC: '99', ZhongWenMC: '副药', PinYinMa: 'FY' }

export const isSubsidiary = (line: PrescriptionItem) =>
  !is(line.FuYiZID, '') || line.GeiYaoFSMC === subsidiaryRoute.ZhongWenMC

/** A service may leave the list out. */
export const linesOf = (prescription: PrescriptionRecord) => prescription.YiShengJZMXList ?? []

/** An absent number is not the empty one. */
const groupOf = ({ ChuFangZH }: PrescriptionItem) => ChuFangZH?.toString()

const join = (one?: PrescriptionItem, next?: PrescriptionItem) =>
  !!one && !!next && groupOf(one) === groupOf(next) && !is(one.YaoPinID, next.YaoPinID)

/** Group by group, then the lines without one; each is marked with its place. */
export function grouped(lines: PrescriptionItem[]): PrescriptionItem[] {
  const groups = new Set(lines.map(groupOf).filter(group => !is(group, '', 0)))
  const ordered = [
    ...[...groups].flatMap(group => lines.filter(line => groupOf(line) === group)),
    ...lines.filter(line => !groups.has(groupOf(line)))
  ]
  return ordered.map((line, at) => {
    const [goesOn, ends] = join(ordered[at - 1], line) ? ['2', '3'] : ['1', '0']
    return { ...line, MWeiZhi: join(line, ordered[at + 1]) ? goesOn : ends }
  })
}

/** As it is saved: the groups counted from 1. Lines that were never shown get their marks first. */
export function withGroupNumbers(prescription: PrescriptionRecord): PrescriptionRecord {
  const lines = linesOf(prescription)
  const marked = lines.some(line => is(line.MWeiZhi, '')) ? grouped(lines) : lines
  let group = 0
  const YiShengJZMXList = marked.map(line => ({
    ...line,
    ChuFangZH: is(line.MWeiZhi, 0, 1) ? ++group : group
  }))
  return { ...prescription, YiShengJZMXList }
}

const number = (value: Loose) => asNumber(value) ?? 0

function herbPrice({ YaoPinJG, YiCiJL, YiCiJLDW, BaoZhuangDW, BaoZhuangLiang }: PrescriptionItem) {
  if (!number(BaoZhuangLiang)) return 0
  return (number(YaoPinJG) * number(YiCiJL)) / (is(YiCiJLDW, BaoZhuangDW) ? 1 : number(BaoZhuangLiang))
}

/** Packages are rounded line by line, herbs at the end. */
export function amountOf(prescription: PrescriptionRecord): Loose {
  const { ChuFangLX, ChuFangJE, ZhongYaoTS } = prescription
  const lines = linesOf(prescription)
  if (is(ChuFangLX, 1, 2))
    return lines.reduce<Loose>(
      (sum, line) => money(number(sum) + number(line.YaoPinJG) * number(line.ShuLiang)),
      0
    )
  if (!isHerbal(prescription) || is(ZhongYaoTS, '')) return ChuFangJE
  return money(lines.reduce((sum, line) => sum + herbPrice(line), 0) * number(ZhongYaoTS))
}

/** The keypad lets any text through: "1..5" and "." are none. */
export const isDecimal = (text: Loose) => /^(\d+\.?\d*|\.\d+)$/.test(asText(text))

/** '' without a number, whatever its unit. */
export const withUnit = (amount: Loose, unit: Loose) => asText(amount) && asText(amount) + asText(unit)
