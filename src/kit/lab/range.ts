import { asText, type ServiceValue } from '@/script/serviceValue'
import type { LabResultRow } from '@/script/rows/labs'
import { decimalPattern, normaliseNumberText, withoutPowersOfTen, readValue } from './numbers'

/** What a laboratory calls normal, as far as it is a range of numbers. */
export interface ReferenceRange {
  low?: number
  high?: number
  /** Bounds that are themselves outside the range, as 0.04 is for "<0.04". */
  excludedBounds?: number[]
}

interface Bound {
  side: 'low' | 'high'
  value: number
  isExcluded?: boolean
}

/** "×10⁹/L", "10^9/L" and "10*9/L" are one unit, and so are "秒" and "s", "IU" and "U". */
export const normaliseUnit = (unit: ServiceValue) =>
  asText(unit)
    .normalize('NFKC')
    .toLowerCase()
    .replace(/μ|iu/g, 'u')
    .replace(/秒/g, 's')
    .replace(/^x|[×*^\s]/g, '')

/** Whether "×10^4" belongs to the number, as in "8.2×10^4 IU/mL". In "5.2×10^9 /L" it may belong to the unit. */
const powersBelongToNumber = (unit: ServiceValue) => /^[a-z]/.test(normaliseUnit(unit))

/** Whether nothing but the unit stands behind a range. If the unit is unknown, any letters may be it. */
const isUnitOrEmpty = (suffix: string, unit: ServiceValue) =>
  !suffix || normaliseUnit(suffix) === normaliseUnit(unit) || (!unit && /^(:1|[a-zμ/]*)$/i.test(suffix))

/** Whether a sign leaves out the number behind it, as "<" does and "≤" doesn't. */
const excludesNumber = (sign: string) => sign === '<' || sign === '>'

const numberPattern = (groupName: string) =>
  String.raw`(?:1\s*:\s*)?(?<${groupName}>${decimalPattern})(?![\d.])\s*%?\s*`
/** Matches "<0.04", "3.5-5.5" or "60", maybe with a unit or words behind it. */
const rangePattern = new RegExp(
  `^(?<sign>[<>≤≥]=?)?\\s*${numberPattern('firstNumber')}(?:(?<dash>--?|[~〜∼‐–—―−﹣至]+)\\s*${numberPattern('secondNumber')})?(?<suffix>.*)$`,
  'i'
)

/**
 * The bounds that a text names. A number alone is the lower or upper bound, as `usualSide` says. undefined if the
 * bounds are uncertain: "130-175(男)" is meant for some patients only, and other texts are for another unit.
 */
function boundsIn(text: ServiceValue, unit: ServiceValue, usualSide?: Bound['side']): Bound[] | undefined {
  const plainText = normaliseNumberText(text)
    .trim()
    .replace(/^[([](.*?)[)\]]/, '$1')
  if (!/\d/.test(plainText)) return []
  const parts = rangePattern.exec(
    powersBelongToNumber(unit) ? withoutPowersOfTen(plainText) : plainText
  )?.groups
  if (!parts) return undefined
  const { sign, firstNumber, dash, secondNumber, suffix } = parts
  // The field of a single bound is already about this patient: "(成人)" in "5.3(成人)" only explains it.
  const isExplanation = usualSide && !dash && /^\(.*\)$/.test(suffix)
  if (!isExplanation && !isUnitOrEmpty(suffix, unit)) return undefined
  const value = Number(firstNumber)
  if (dash) {
    // "<3-5" says nothing, and "-3--1" may end at 1 or at -1.
    if (sign || (dash === '--' && value < 0)) return undefined
    return [
      { side: 'low', value },
      { side: 'high', value: Number(secondNumber) }
    ]
  }
  if (sign) return [{ side: /[<≤]/.test(sign) ? 'high' : 'low', value, isExcluded: excludesNumber(sign) }]
  return usualSide && [{ side: usualSide, value }]
}

/** The range between bounds; undefined if they contradict each other, or hold nothing between them, as 0 and 0. */
function toRange(bounds: Bound[] = []): ReferenceRange | undefined {
  const valuesOfSide = (side: Bound['side']) =>
    new Set(bounds.flatMap(bound => (bound.side === side ? bound.value : [])))
  const [lows, highs] = [valuesOfSide('low'), valuesOfSide('high')]
  const [low] = lows
  const [high] = highs
  if (!bounds.length || lows.size > 1 || highs.size > 1 || (low ?? 0) >= (high ?? Infinity)) return undefined
  return { low, high, excludedBounds: bounds.flatMap(({ value, isExcluded }) => (isExcluded ? value : [])) }
}

type Row = Pick<LabResultRow, 'JianYanJG' | 'DanWei' | 'CanKaoXX' | 'CanKaoSX' | 'CanKaoFW'>

/** What the fields of the lower and the upper bound say; nothing if one of them is uncertain. */
function singleBoundsOf({ CanKaoXX, CanKaoSX, DanWei }: Row): Bound[] {
  const [low, high] = [boundsIn(CanKaoXX, DanWei, 'low'), boundsIn(CanKaoSX, DanWei, 'high')]
  if (!low || !high) return []
  // With a positive lower bound, an upper one of 0 means that none was entered.
  return [...low, ...(low.some(({ value }) => value > 0) ? high.filter(({ value }) => value) : high)]
}

/** Whether `CanKaoFW`, the whole range, replaces single bounds: one is missing, or 0 as if never entered. */
function isReplacedByWholeRange(singleBounds: Bound[], { CanKaoFW, DanWei }: Row): boolean {
  // "<0.04" needs no second bound.
  if (singleBounds.some(({ isExcluded }) => isExcluded)) return false
  const enteredBounds = singleBounds.filter(({ value }) => value !== 0)
  // Bounds of only 0 give way to any text that says more than 0.
  if (!enteredBounds.length) return /[1-9\p{L}]/u.test(normaliseNumberText(CanKaoFW))
  const wholeRangeBounds = boundsIn(CanKaoFW, DanWei)
  return (
    enteredBounds.length === 1 &&
    wholeRangeBounds?.length === 2 &&
    !!toRange([...enteredBounds, ...wholeRangeBounds])
  )
}

/** The field of a single bound that names the whole range, as "0-8", or "<0.04" if the other field is empty. */
function wholeTextAmongBounds({ CanKaoXX, CanKaoSX, DanWei }: Row): string | undefined {
  const texts = [CanKaoXX, CanKaoSX].map(asText).filter(Boolean)
  return texts.find(text => {
    const bounds = boundsIn(text, DanWei)
    return bounds && (bounds.length === 2 || texts.length === 1)
  })
}

/**
 * The normal range of a result, however the laboratory writes it: "<0.04" or "3.5～5.5 mmol/L", in the field of a
 * bound or of the whole range. `range` is empty if it is uncertain. `wholeText` is the text of a field that names the
 * whole range, if that has to be shown in place of the two bounds.
 */
export function referenceOf(row: Row): { range: ReferenceRange; wholeText?: string } {
  const wholeRange = toRange(boundsIn(row.CanKaoFW, row.DanWei)) ?? {}
  const singleBounds = singleBoundsOf(row)
  if (singleBounds.length && isReplacedByWholeRange(singleBounds, row))
    return { range: wholeRange, wholeText: asText(row.CanKaoFW) }
  const range = toRange(singleBounds)
  return range ? { range, wholeText: wholeTextAmongBounds(row) } : { range: wholeRange }
}

export const rangeOf = (row: Row): ReferenceRange => referenceOf(row).range

/**
 * Whether a result is above or below a range, if that is certain: for 3.9 to 6.1, ">33.3" is high, but ">5" may be
 * normal.
 */
export function compareToRange(
  { JianYanJG, DanWei }: Row,
  { low = -Infinity, high = Infinity, excludedBounds = [] }: ReferenceRange
): 'high' | 'low' | '' {
  const plainResult = normaliseNumberText(JianYanJG).trim()
  const { value } = readValue(plainResult)
  const hasPowerOfTen = withoutPowersOfTen(plainResult) !== plainResult
  if (value === undefined || (hasPowerOfTen && !powersBelongToNumber(DanWei))) return ''
  // "2+" and "+2" are grades: above a range, maybe, but never below.
  const isGrade = /^(\d+\+|\+\d$)/.test(plainResult)
  const sign = isGrade ? '≥' : (/^[<>≤≥]=?/.exec(plainResult)?.[0] ?? '')
  const [isAtMost, isAtLeast] = [/[<≤]/.test(sign), /[>≥]/.test(sign)]
  /** Whether a result at a bound is outside: ">6.1" is above 6.1, 0.04 outside "<0.04". */
  const isBeyond = (bound: number) =>
    value === bound && (excludesNumber(sign) || excludedBounds.includes(bound))
  if (!isAtMost && (value > high || isBeyond(high))) return 'high'
  if (!isAtLeast && (value < low || isBeyond(low))) return 'low'
  return ''
}
