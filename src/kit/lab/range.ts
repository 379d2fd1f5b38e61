import { asText, type Loose } from '@/script/loose'
import type { LabResultRow } from '@/script/rows/labs'
import { decimal, normaliseSigns, withoutPowers, writtenValue } from './numbers'

/** What a laboratory calls normal, as far as it is a range of numbers. */
export interface Range {
  low?: number
  high?: number
  /** Bounds that are themselves outside the range, as 0.04 is for "<0.04". */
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

/** Whether "×10^4" belongs to the number, as in "8.2×10^4 IU/mL". In "5.2×10^9 /L" it may belong to the unit. */
const hasPowers = (unit: Loose) => /^[a-z]/.test(plainUnit(unit))

const number = (name: string) => String.raw`(?:1\s*:\s*)?(?<${name}>${decimal})(?![\d.])\s*%?\s*`
/** Matches "<0.04", "3.5-5.5" or "60", maybe with a unit or words `behind`. */
const written = new RegExp(
  `^(?<sign>[<>≤≥]=?)?\\s*${number('first')}(?:(?<to>--?|[~〜∼‐–—―−﹣至]+)\\s*${number('second')})?(?<behind>.*)$`,
  'i'
)

/**
 * The bounds that a text names. A number alone is the lower or upper bound, as `side` says. undefined if the bounds
 * are uncertain: "130-175(男)" is meant for some patients only, and other texts are for another unit.
 */
function boundsIn(text: Loose, unit: Loose, side?: Bound['side']): Bound[] | undefined {
  const usual = normaliseSigns(text)
    .trim()
    .replace(/^[([](.*?)[)\]]/, '$1')
  if (!/\d/.test(usual)) return []
  const parts = written.exec(hasPowers(unit) ? withoutPowers(usual) : usual)?.groups
  if (!parts) return undefined
  const { sign, first, to, second, behind = '' } = parts
  // The field of a single bound is already about this patient: "(成人)" in "5.3(成人)" only explains it.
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

/** The range between bounds; undefined if they contradict each other, or hold nothing between them, as 0 and 0. */
function toRange(bounds: Bound[] = []): Range | undefined {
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
  // With a positive lower bound, an upper one of 0 means that none was entered.
  return low && high && [...low, ...(low.some(({ at }) => at > 0) ? high.filter(({ at }) => at) : high)]
}

/** Whether `CanKaoFW`, the whole range, replaces the single bounds: one is missing, or 0 as if never entered. */
function usesWholeField(row: Row): boolean {
  const own = ownBounds(row)
  // "<0.04" needs no second bound.
  if (!own?.length || own.some(({ isOpen }) => isOpen)) return false
  const entered = own.filter(({ at }) => at !== 0)
  if (!entered.length) return /[1-9\p{L}]/u.test(normaliseSigns(row.CanKaoFW))
  const whole = boundsIn(row.CanKaoFW, row.DanWei)
  return entered.length === 1 && whole?.length === 2 && !!toRange([...entered, ...whole])
}

const ofBounds = (row: Row) => (usesWholeField(row) ? undefined : toRange(ownBounds(row)))

/**
 * The normal range of a result, however the laboratory writes it: "<0.04" or "3.5～5.5 mmol/L", in the field of a
 * bound or of the whole range. Empty if the range is uncertain.
 */
export const rangeOf = (row: Row): Range => ofBounds(row) ?? toRange(boundsIn(row.CanKaoFW, row.DanWei)) ?? {}

/** The text of a field that gives the whole range, as "0-8", or "<0.04" if the other bound is empty. */
export function wholeRange(row: Row): string | undefined {
  if (usesWholeField(row)) return asText(row.CanKaoFW)
  const texts = [row.CanKaoXX, row.CanKaoSX].map(asText).filter(Boolean)
  const isWhole = (bounds?: Bound[]) => bounds?.length === 2 || (texts.length === 1 && toRange(bounds))
  return ofBounds(row) && texts.find(text => isWhole(boundsIn(text, row.DanWei)))
}

/**
 * Whether a result is above or below a range, if that is certain: for 3.9 to 6.1, ">33.3" is high, but ">5" may be
 * normal.
 */
export function compareToRange(
  { JianYanJG, DanWei }: Row,
  { low = -Infinity, high = Infinity, open = [] }: Range
): 'high' | 'low' | '' {
  const usual = normaliseSigns(JianYanJG).trim()
  const { value } = writtenValue(usual)
  if (value === undefined || (withoutPowers(usual) !== usual && !hasPowers(DanWei))) return ''
  // "2+" and "+2" are grades: above a range, maybe, but never below.
  const [sign = /^(\d+\+|\+\d$)/.test(usual) ? '≥' : ''] = /^[<>≤≥]=?/.exec(usual) ?? []
  const [isAtMost, isAtLeast] = [/[<≤]/.test(sign), /[>≥]/.test(sign)]
  /** Whether a result at a bound is outside: ">6.1" is above 6.1, 0.04 outside "<0.04". */
  const isBeyond = (bound: number) =>
    value === bound && (sign === '<' || sign === '>' || open.includes(bound))
  if (!isAtMost && (value > high || isBeyond(high))) return 'high'
  if (!isAtLeast && (value < low || isBeyond(low))) return 'low'
  return ''
}
