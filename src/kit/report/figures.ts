import { asNumber, asText, type Loose } from '@/script/loose'

/** A figure as it was sent, but without floating-point noise, and '' for NaN and Infinity. */
export function figure(value: Loose): string {
  const text = asText(value).replace(/^-?\d+\.\d{10,}(e-\d+)?/i, long =>
    String(Number(Number(Number(long).toPrecision(14)).toFixed(6)))
  )
  return /^-?(NaN|Infinity)%?$/.test(text) ? '' : text
}

/** Adds the unit, unless the figure is empty, "-" or has it already. */
export function withUnit(value: Loose, unit: string): string {
  const text = figure(value)
  return text && text !== '-' && !text.endsWith(unit) ? text + unit : text
}

/** Width in em; a Chinese character is nearly as wide as two digits. */
export const widthOf = (words: string) => [...words].reduce((all, sign) => all + (sign > '\xff' ? 1 : 0.6), 0)

/** 12.5 for 12.5 and for "12.5%". */
export const numberIn = (value: Loose) => asNumber(figure(value).replace(/%$/, ''))

/**
 * Rounds to two decimals, halves away from 0. That holds for 1.005 too, although its binary number lies just below the
 * half.
 */
export const round = (value: number) =>
  (Math.sign(value) * Math.round(Number((Math.abs(value) * 100).toPrecision(14)))) / 100 || 0

export const twoDecimals = (value: number | undefined) => (value === undefined ? '' : round(value).toFixed(2))

/** Missing values count as 0. */
export const sum = (...values: Loose[]) => values.reduce<number>((all, one) => all + (asNumber(one) ?? 0), 0)

/** undefined when a value is missing: the sum of the others would read as the total. */
export function total(...values: Loose[]): number | undefined {
  return values.every(value => asNumber(value) !== undefined) ? sum(...values) : undefined
}
export function difference(from: Loose, taken: Loose): number | undefined {
  return total(from, taken) === undefined ? undefined : sum(from) - sum(taken)
}

/** "85.67%" for 0.8567, "0.00%" for an empty value. */
export function fraction(value: Loose): string {
  const share = asText(value) ? asNumber(value) : 0
  return share === undefined ? '' : `${twoDecimals(share * 100)}%`
}

/** "yyyyMMdd", as the report actions expect it. */
export const dayDigits = (day: string) => day.replaceAll('-', '')
