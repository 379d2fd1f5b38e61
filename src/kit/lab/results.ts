import { asText, is } from '@/script/loose'
import { isOn } from '@/script/parameters'
import type { LabResultRow } from '@/script/rows/labs'
import { leadingNumber } from './numbers'

/** Some hospitals mark abnormal values by the laboratory's flag alone, the others by the reference range. */
export const judgesByFlag = () => isOn('检验异常按照结果标志判断')

export type Finding = 'high' | 'low' | 'positive' | ''

/** How a result is shown. */
export interface LabReading {
  value: string
  unit: string
  finding: Finding
  /** Stands behind a value that is too high or too low. */
  flag: string
  reference: string
  /** Only numbers have a course over time. */
  hasTrend: boolean
}

const arrows = { high: '↑', low: '↓' }

export function readResult(row: LabResultRow, isByFlag: boolean): LabReading {
  const value = asText(row.JianYanJG)
  const flag = asText(row.JieGuoBZ)
  const finding = isByFlag ? byFlag(flag) : byBounds(row)
  const isOutside = finding === 'high' || finding === 'low'
  return {
    value,
    unit: value && finding !== 'positive' ? (row.DanWei ?? '') : '',
    finding,
    flag: isOutside ? (isByFlag ? arrows[finding] : flag) : '',
    reference: isByFlag ? asText(row.CanKaoFW) : rangeText(row),
    hasTrend: leadingNumber(value) !== undefined
  }
}

/** A result judged by the range alone, whatever the laboratory has flagged; every positive answer stands out. */
export function readByRange(row: LabResultRow): Omit<LabReading, 'unit' | 'reference'> {
  const value = asText(row.JianYanJG)
  const side = byRange(row)
  // A flag that is a code would read as a further digit of the value.
  const flag = side && (is(row.JieGuoBZ, 1, 0, -1) ? arrows[side] : asText(row.JieGuoBZ))
  const finding = side || (value.includes('阳性') ? 'positive' : '')
  return { value, finding, flag, hasTrend: leadingNumber(value) !== undefined }
}

const byFlag = (flag: string): Finding => (is(flag, 1) ? 'high' : is(flag, -1) ? 'low' : '')

/** "8.2×10^2" begins with more than "1.0×10^3" does: only what the laboratory has flagged too is outside. */
function byBounds(row: LabResultRow): Finding {
  const side = byRange(row)
  if (!side) return byWords(row)
  return asText(row.JieGuoBZ).trim() ? side : ''
}

/** Comparisons without a number on both sides fail. */
function byRange({ JianYanJG, CanKaoXX, CanKaoSX }: LabResultRow): 'high' | 'low' | '' {
  const value = leadingNumber(JianYanJG)
  if (value === undefined) return ''
  if (value > (leadingNumber(CanKaoSX) ?? Infinity)) return 'high'
  return value < (leadingNumber(CanKaoXX) ?? -Infinity) ? 'low' : ''
}

/** A positive answer is a finding. Of the Rh blood group it is the negative one. */
function byWords({ ZhongWenMC, JianYanJG }: LabResultRow): Finding {
  const isRh = /rh/i.test(ZhongWenMC ?? '')
  return asText(JianYanJG).includes(isRh ? '阴性' : '阳性') ? 'positive' : ''
}

function rangeText({ CanKaoXX, CanKaoSX }: LabResultRow) {
  const [low, high] = [asText(CanKaoXX), asText(CanKaoSX)]
  return low && high ? `${low}-${high}` : low
}
