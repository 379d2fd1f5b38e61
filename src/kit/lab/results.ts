import { asText, type Loose } from '@/script/loose'
import { isOn } from '@/script/parameters'
import type { LabResultRow } from '@/script/rows/labs'
import { isElsewhere } from '@/script/session'
import { leadingNumber } from './numbers'
import { besideRange, rangeOf, wholeRange } from './range'

/**
 * Some hospitals mark abnormal values by the laboratory's flag alone, the others by the reference range too. How
 * another hospital (`hid`) does is not known, so both count.
 */
export const judgesByFlag = (hid?: Loose) => !isElsewhere(hid) && isOn('检验异常按照结果标志判断')

type Finding = 'high' | 'low' | 'positive' | ''

/** How a result is shown. */
export interface LabReading {
  value: string
  /** Words behind the number, such as why it was measured again, take more than one line. */
  isLong: boolean
  unit: string
  finding: Finding
  /** Stands behind the value. */
  flag: string
  reference: string
  /** Only numbers have a course over time. */
  hasTrend: boolean
}

/** A result as the laboratory has marked it. The range may add a mark and takes none away. */
export function readResult(row: LabResultRow, isByFlag = false): LabReading {
  const value = asText(row.JianYanJG)
  const finding = flagged(row) || (isByFlag ? '' : byRange(row) || byWords(row))
  const hasTrend = leadingNumber(value) !== undefined
  // "弱阳性" says it all.
  const standsAlone = !isByFlag && !!byWords(row) && (finding === 'positive' || !hasTrend)
  return {
    value,
    isLong: value.length > 12,
    unit: value && !standsAlone ? asText(row.DanWei) : '',
    finding: standsAlone ? 'positive' : finding,
    flag: standsAlone ? '' : flagText(row, finding),
    reference: (isByFlag && asText(row.CanKaoFW)) || rangeText(row),
    hasTrend
  }
}

const arrows = { high: '↑', low: '↓', positive: '', '': '' }

/** What laboratories write beside a value, or behind it in the same field. "高敏" says how well an antibiotic works. */
const flags: [Finding, RegExp][] = [
  ['high', /[↑▲]|[高升](?!度?敏)|^(\+?1|h.*)$/i],
  ['low', /[↓▼]|[低降减](?!度?敏)|^(-1|l.*)$/i],
  ['positive', /阳|异常|不正常|危|^([*!+]+|a|p|pos.*|crit.*)$/i]
]
const normal = /^([nmz]|normal|neg.*|正常|阴性.*|[未无].*异常|[-—/])$/i
const code = /^[+-]?\d+$/

/** The flag in "5.2↑" and "12.6 H". Without a unit of its own, "1.5L" is one and a half litres. */
function flagBehind({ JianYanJG, DanWei }: LabResultRow) {
  const [, arrow, letters] = /([↑↓])|\d\s*([HL]{1,2})$/.exec(asText(JianYanJG).trim()) ?? []
  return arrow ?? (DanWei && letters) ?? ''
}
const flagOf = (row: LabResultRow) => asText(row.JieGuoBZ).trim() || flagBehind(row)

function flagged(row: LabResultRow): Finding {
  const flag = flagOf(row)
  const [finding = ''] = (!normal.test(flag) && flags.find(([, pattern]) => pattern.test(flag))) || []
  return finding === 'positive' && isRh(row) ? '' : finding
}

/** As the laboratory has written it, but a code would read as further digits of the value. */
function flagText(row: LabResultRow, finding: Finding) {
  const flag = flagOf(row)
  const text = normal.test(flag) || code.test(flag) ? arrows[finding] : flag
  return asText(row.JianYanJG).endsWith(text) ? '' : text
}

/** For an antibiotic that works, "S" or "敏感", the range tells from where on it does, not what is normal. */
const byRange = (row: LabResultRow): Finding =>
  /^s$|敏/i.test(flagOf(row)) ? '' : besideRange(row, rangeOf(row))

/** The blood group. An antibody against it is a finding like others, and "TRH" is a hormone. */
const isRh = ({ ZhongWenMC }: LabResultRow) =>
  /^(?!.*抗(体|-|rh))(.*[^a-z])?rh(?!eu|in)/i.test(asText(ZhongWenMC))

/** A positive answer is a finding. Of the Rh blood group it is the negative one. */
const byWords = (row: LabResultRow): Finding =>
  asText(row.JianYanJG).includes(isRh(row) ? '阴性' : '阳性') ? 'positive' : ''

function rangeText(row: LabResultRow) {
  const [low, high] = [asText(row.CanKaoXX), asText(row.CanKaoSX)]
  if (!low && !high) return asText(row.CanKaoFW)
  return wholeRange(row) || (low && high ? `${low}-${high}` : low)
}
