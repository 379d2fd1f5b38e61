import { asText, type Loose } from '@/script/loose'
import type { LabResultRow } from '@/script/rows/labs'
import { decimal, inUsualSigns, withoutPowers, writtenValue } from './numbers'

/** What a laboratory calls normal, as far as it is a range of numbers. */
export interface Range {
  low?: number
  high?: number
  /** Bounds that are outside themselves, as that of "<0.04". */
  open?: number[]
}

interface Bound {
  side: 'low' | 'high'
  at: number
  isOpen?: boolean
}

/** "×10⁹/L", "10^9/L" and "10*9/L" are one unit, and so are "秒" and "s", "IU" and "U". */
export const plainUnit = (unit: Loose) =>
  asText(unit)
    .normalize('NFKC')
    .toLowerCase()
    .replace(/μ|iu/g, 'u')
    .replace(/秒/g, 's')
    .replace(/^x|[×*^\s]/g, '')

/** "8.2×10^4 IU/mL" is a number of units; in "5.2×10^9 /L" and before "10^9/L" the power may be the unit's own. */
const hasPowers = (unit: Loose) => /^[a-z]/.test(plainUnit(unit))

const number = String.raw`(?:1\s*:\s*)?(${decimal})(?![\d.])\s*%?\s*`
const written = new RegExp(`^([<>≤≥]=?)?\\s*${number}(?:(--?|[~〜–—−至]+)\\s*${number})?(.*)$`, 'i')
/** It may be meant for some only, as "(男)", or for another unit. */
const unsure: Bound = { side: 'low', at: NaN }

/** The bounds that a text names. A number alone is that of its field. */
function boundsIn(text: Loose, unit: Loose, side?: Bound['side']): Bound[] {
  const usual = inUsualSigns(text)
    .trim()
    .replace(/^[([](.*?)[)\]]/, '$1')
  if (!/\d/.test(usual)) return []
  const parts = written.exec(hasPowers(unit) ? withoutPowers(usual) : usual)
  const [, sign, first, to, second, behind] = parts ?? []
  const isOwnUnit = plainUnit(behind) === plainUnit(unit) || (!unit && /^(:1|[a-zμ/]*)$/i.test(behind!))
  // A bound of its own has been chosen for the patient: "5.3(成人)" only says for whom.
  if (side && !to && /^\(.*\)$/.test(behind ?? '')) return boundsIn(`${sign ?? ''}${first}`, unit, side)
  if (!parts || (behind && !isOwnUnit) || (sign && to)) return [unsure]
  const at = Number(first)
  if (!to) {
    const own = sign ? (/[<≤]/.test(sign) ? 'high' : 'low') : side
    return own ? [{ side: own, at, isOpen: sign === '<' || sign === '>' }] : [unsure]
  }
  // "-3--1" may end at 1 or at -1.
  if (to === '--' && at < 0) return [unsure]
  return [
    { side: 'low', at },
    { side: 'high', at: Number(second) }
  ]
}

/** undefined where the bounds contradict each other, or hold nothing between them, as 0 and 0. */
function between(bounds: Bound[]): Range | undefined {
  const [low, high] = (['low', 'high'] as const).map(side => {
    const [first, ...others] = bounds.flatMap(bound => (bound.side === side ? bound.at : []))
    return others.every(other => other === first) ? first : NaN
  })
  if (!bounds.length || !((low ?? 0) < (high ?? Infinity))) return undefined
  return { low, high, open: bounds.flatMap(({ at, isOpen }) => (isOpen ? at : [])) }
}

type Row = Pick<LabResultRow, 'JianYanJG' | 'DanWei' | 'CanKaoXX' | 'CanKaoSX' | 'CanKaoFW'>

const ofBounds = ({ CanKaoXX, CanKaoSX, DanWei }: Row) =>
  between([...boundsIn(CanKaoXX, DanWei, 'low'), ...boundsIn(CanKaoSX, DanWei, 'high')])

/**
 * The range of a result, however the laboratory writes it: "<0.04", "3.5～5.5 mmol/L", in either field of a bound or in
 * that of the whole. Empty where it can't be told for sure.
 */
export const rangeOf = (row: Row): Range => ofBounds(row) ?? between(boundsIn(row.CanKaoFW, row.DanWei)) ?? {}

/** What one field of the bounds says for both, as "0-8" or a "<0.04" that stands alone. */
export function wholeRange(row: Row): string | undefined {
  const texts = [row.CanKaoXX, row.CanKaoSX].map(asText).filter(Boolean)
  const isWhole = (bounds: Bound[]) => bounds.length === 2 || (texts.length === 1 && between(bounds))
  return ofBounds(row) && texts.find(text => isWhole(boundsIn(text, row.DanWei)))
}

/**
 * Where a result lies beside a range, as far as it says: of 3.9 to 6.1, ">33.3" is high, and ">5" may be normal.
 */
export function besideRange(
  { JianYanJG, DanWei }: Row,
  { low = -Infinity, high = Infinity, open = [] }: Range
): 'high' | 'low' | '' {
  const usual = inUsualSigns(JianYanJG).trim()
  if (withoutPowers(usual) !== usual && !hasPowers(DanWei)) return ''
  const { value = NaN } = writtenValue(usual)
  // "2+" and "+2" are grades: above a range, maybe, but never below.
  const [sign = /^(\d+\+|\+\d$)/.test(usual) ? '≥' : ''] = /^[<>≤≥]=?/.exec(usual) ?? []
  const isAt = (bound: number) => value === bound && (sign === '<' || sign === '>' || open.includes(bound))
  if (!/[<≤]/.test(sign) && (value > high || isAt(high))) return 'high'
  return !/[>≥]/.test(sign) && (value < low || isAt(low)) ? 'low' : ''
}
