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

const number = (name: string) => String.raw`(?:1\s*:\s*)?(?<${name}>${decimal})(?![\d.])\s*%?\s*`
/** "<0.04", "3.5-5.5" or "60", maybe with a unit or words `behind`. */
const written = new RegExp(
  `^(?<sign>[<>≤≥]=?)?\\s*${number('first')}(?:(?<to>--?|[~〜∼‐–—―−﹣至]+)\\s*${number('second')})?(?<behind>.*)$`,
  'i'
)

/**
 * The bounds that a text names; a number alone is the bound of its field, `side`. undefined where nobody can tell them for
 * sure: "130-175(男)" is meant for some patients only, and other texts for another unit.
 */
function boundsIn(text: Loose, unit: Loose, side?: Bound['side']): Bound[] | undefined {
  const usual = inUsualSigns(text)
    .trim()
    .replace(/^[([](.*?)[)\]]/, '$1')
  if (!/\d/.test(usual)) return []
  const parts = written.exec(hasPowers(unit) ? withoutPowers(usual) : usual)?.groups
  if (!parts) return undefined
  const { sign, first, to, second, behind = '' } = parts
  // A bound of its own has been chosen for the patient: "5.3(成人)" only says for whom.
  if (side && !to && /^\(.*\)$/.test(behind)) return boundsIn(`${sign ?? ''}${first}`, unit, side)
  const isOwnUnit = plainUnit(behind) === plainUnit(unit) || (!unit && /^(:1|[a-zμ/]*)$/i.test(behind))
  if (behind && !isOwnUnit) return undefined
  const at = Number(first)
  if (to) {
    // "<3-5" says nothing, and "-3--1" may end at 1 or at -1.
    if (sign || (to === '--' && at < 0)) return undefined
    return [
      { side: 'low', at },
      { side: 'high', at: Number(second) }
    ]
  }
  if (sign) return [{ side: /[<≤]/.test(sign) ? 'high' : 'low', at, isOpen: sign === '<' || sign === '>' }]
  return side && [{ side, at }]
}

/** undefined where the bounds contradict each other, or hold nothing between them, as 0 and 0. */
function between(bounds: Bound[] = []): Range | undefined {
  const ofSide = (side: Bound['side']) =>
    new Set(bounds.flatMap(bound => (bound.side === side ? bound.at : [])))
  const [lows, highs] = [ofSide('low'), ofSide('high')]
  const [[low], [high]] = [lows, highs]
  if (!bounds.length || lows.size > 1 || highs.size > 1 || (low ?? 0) >= (high ?? Infinity)) return undefined
  return { low, high, open: bounds.flatMap(({ at, isOpen }) => (isOpen ? at : [])) }
}

type Row = Pick<LabResultRow, 'JianYanJG' | 'DanWei' | 'CanKaoXX' | 'CanKaoSX' | 'CanKaoFW'>

function ownBounds({ CanKaoXX, CanKaoSX, DanWei }: Row) {
  const [low, high] = [boundsIn(CanKaoXX, DanWei, 'low'), boundsIn(CanKaoSX, DanWei, 'high')]
  // Above a positive one, 0 is a bound that nobody has entered.
  return low && high && [...low, ...(low.some(({ at }) => at > 0) ? high.filter(({ at }) => at) : high)]
}

/** The bounds say less than the whole does: there is one of its two, or none, or 0 for what nobody has entered. */
function isInWhole(row: Row): boolean {
  const own = ownBounds(row)
  // "<0.04" is meant as it stands.
  if (!own?.length || own.some(({ isOpen }) => isOpen)) return false
  const entered = own.filter(({ at }) => at !== 0)
  if (!entered.length) return /[1-9\p{L}]/u.test(inUsualSigns(row.CanKaoFW))
  const whole = boundsIn(row.CanKaoFW, row.DanWei)
  return entered.length === 1 && whole?.length === 2 && !!between([...entered, ...whole])
}

const ofBounds = (row: Row) => (isInWhole(row) ? undefined : between(ownBounds(row)))

/**
 * The range of a result, however the laboratory writes it: "<0.04", "3.5～5.5 mmol/L", in either field of a bound or in
 * that of the whole. Empty where it can't be told for sure.
 */
export const rangeOf = (row: Row): Range => ofBounds(row) ?? between(boundsIn(row.CanKaoFW, row.DanWei)) ?? {}

/** What one field says for both bounds, as "0-8" or a "<0.04" that stands alone. */
export function wholeRange(row: Row): string | undefined {
  if (isInWhole(row)) return asText(row.CanKaoFW)
  const texts = [row.CanKaoXX, row.CanKaoSX].map(asText).filter(Boolean)
  const isWhole = (bounds?: Bound[]) => bounds?.length === 2 || (texts.length === 1 && between(bounds))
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
  const { value } = writtenValue(usual)
  if (value === undefined || (withoutPowers(usual) !== usual && !hasPowers(DanWei))) return ''
  // "2+" and "+2" are grades: above a range, maybe, but never below.
  const [sign = /^(\d+\+|\+\d$)/.test(usual) ? '≥' : ''] = /^[<>≤≥]=?/.exec(usual) ?? []
  const [isAtMost, isAtLeast] = [/[<≤]/.test(sign), /[>≥]/.test(sign)]
  /** ">6.1" lies above 6.1, and 0.04 outside of "<0.04". */
  const isBeyond = (bound: number) =>
    value === bound && (sign === '<' || sign === '>' || open.includes(bound))
  if (!isAtMost && (value > high || isBeyond(high))) return 'high'
  if (!isAtLeast && (value < low || isBeyond(low))) return 'low'
  return ''
}
