import { asText, type ServiceValue } from '@/script/serviceValue'
import { isParameterOn } from '@/script/parameters'
import type { LabResultRow } from '@/script/rows/labs'
import { isOtherHospital } from '@/script/session'
import { leadingNumber } from './numbers'
import { compareToRange, rangeOf, referenceOf } from './range'

/**
 * Some hospitals mark abnormal values by the laboratory's flag alone, the others by the reference range too. How
 * another hospital (`hid`) judges is unknown, so there both count.
 */
export const judgesByFlagOnly = (hid?: ServiceValue) =>
  !isOtherHospital(hid) && isParameterOn('检验异常按照结果标志判断')

/** "notable" is neither high nor low: "阳性", a flag such as "异常", or "阴性" for the Rh blood group. */
type Finding = 'high' | 'low' | 'notable' | ''

export interface LabReading {
  value: string
  /** The value is longer than a number, for example because of a comment, and may need more than one line. */
  isLong: boolean
  unit: string
  finding: Finding
  /** The mark behind the value, such as "↑" or "偏高". */
  flag: string
  referenceText: string
  /** Only numbers have a trend. */
  hasTrend: boolean
}

/**
 * A result as the laboratory has marked it. The range may add a mark and takes none away. With `usesFlagOnly`, it only
 * judges results whose flag is unknown: a hospital may have codes of its own for critical values.
 */
export function readResult(row: LabResultRow, usesFlagOnly = false): LabReading {
  const value = asText(row.JianYanJG)
  const isNormalByFlag = usesFlagOnly && isNormalFlag(flagOf(row))
  const finding = findingByFlag(row) || (isNormalByFlag ? '' : findingByRange(row) || findingByWords(row))
  const hasTrend = leadingNumber(value) !== undefined
  // "弱阳性" needs neither unit nor flag.
  const standsAlone = !usesFlagOnly && !!findingByWords(row) && (finding === 'notable' || !hasTrend)
  return {
    value,
    isLong: value.length > 12,
    unit: value && !standsAlone ? asText(row.DanWei) : '',
    finding: standsAlone ? 'notable' : finding,
    flag: standsAlone ? '' : flagText(row, finding),
    referenceText: (usesFlagOnly && asText(row.CanKaoFW)) || rangeText(row),
    hasTrend
  }
}

const arrows = { high: '↑', low: '↓', notable: '', '': '' }

/** Flags beside a value, or behind it in the same field. "高敏" is not a flag: it says how well an antibiotic works. */
const flagPatterns: [Finding, RegExp][] = [
  ['high', /[↑▲]|[高升](?!度?敏)|^(\+?1|h.*)$/i],
  ['low', /[↓▼]|[低降减](?!度?敏)|^(-1|l.*)$/i],
  ['notable', /阳|异常|不正常|危|^([*!+]+|a|p|pos.*|crit.*)$/i]
]
const normalFlagPattern = /^([nmz]|normal|neg.*|正常|阴性.*|[未无].*异常|[-—/])$/i
const numericFlagPattern = /^[+-]?\d+$/
/** Number('') is 0 too. */
const isNormalFlag = (flag: string) => Number(flag) === 0 || normalFlagPattern.test(flag)

/** The flag in "5.2↑" and "12.6 H". If `DanWei` is empty, the "L" in "1.5L" is the unit. */
function flagInValue({ JianYanJG, DanWei }: LabResultRow) {
  const [, arrow, letters] = /([↑↓])|\d\s*([HL]{1,2})$/.exec(asText(JianYanJG).trim()) ?? []
  return arrow ?? (DanWei && letters) ?? ''
}
const flagOf = (row: LabResultRow) => asText(row.JieGuoBZ).trim() || flagInValue(row)

function findingByFlag(row: LabResultRow): Finding {
  const flag = flagOf(row)
  const [finding = ''] =
    (!normalFlagPattern.test(flag) && flagPatterns.find(([, pattern]) => pattern.test(flag))) || []
  return finding === 'notable' && isRh(row) ? '' : finding
}

/**
 * The laboratory's own flag. A number, such as "1", becomes an arrow, because it would read as a further digit of the
 * value.
 */
function flagText(row: LabResultRow, finding: Finding) {
  const flag = flagOf(row)
  const text = normalFlagPattern.test(flag) || numericFlagPattern.test(flag) ? arrows[finding] : flag
  return asText(row.JianYanJG).endsWith(text) ? '' : text
}

/** Judges by the range, except for an antibiotic that works ("S", "敏感"): its range isn't that of normal values. */
const findingByRange = (row: LabResultRow): Finding =>
  /^s$|敏/i.test(flagOf(row)) ? '' : compareToRange(row, rangeOf(row))

/** Whether the item is the Rh blood group, and not an antibody against it or the hormone "TRH". */
const isRh = ({ ZhongWenMC }: LabResultRow) =>
  /^(?!.*抗(体|-|rh))(.*[^a-z])?rh(?!eu|in)/i.test(asText(ZhongWenMC))

/** A positive result is a finding. For the Rh blood group, a negative one is. */
const findingByWords = (row: LabResultRow): Finding =>
  asText(row.JianYanJG).includes(isRh(row) ? '阴性' : '阳性') ? 'notable' : ''

function rangeText(row: LabResultRow) {
  const [low, high] = [asText(row.CanKaoXX), asText(row.CanKaoSX)]
  if (!low && !high) return asText(row.CanKaoFW)
  return referenceOf(row).wholeText || (low && high ? `${low}-${high}` : low)
}
