import { asNumber, asText, type ServiceValue } from '@/script/serviceValue'

/** A figure as it was sent, but without floating-point noise, and '' for NaN and Infinity. */
export function figureText(value: ServiceValue): string {
  const text = asText(value).replace(/^-?\d+\.\d{10,}(e-\d+)?/i, longNumber =>
    String(Number(Number(Number(longNumber).toPrecision(14)).toFixed(6)))
  )
  return /^-?(NaN|Infinity)%?$/.test(text) ? '' : text
}

/** Adds the unit, unless the figure is empty, "-" or has it already. */
export function withUnit(value: ServiceValue, unit: string): string {
  const text = figureText(value)
  return text && text !== '-' && !text.endsWith(unit) ? text + unit : text
}

/** Width in em; a Chinese character is nearly as wide as two digits. */
export const widthInEm = (words: string) =>
  [...words].reduce((width, character) => width + (character > '\xff' ? 1 : 0.6), 0)

/** 12.5 for 12.5 and for "12.5%". */
export const numberIn = (value: ServiceValue) => asNumber(figureText(value).replace(/%$/, ''))

/**
 * Rounds to two decimals, halves away from 0. That holds for 1.005 too, although its binary number lies just below the
 * half.
 */
export const roundToTwoDecimals = (value: number) =>
  (Math.sign(value) * Math.round(Number((Math.abs(value) * 100).toPrecision(14)))) / 100 || 0

export const twoDecimalText = (value: number | undefined) =>
  value === undefined ? '' : roundToTwoDecimals(value).toFixed(2)

/** Missing values count as 0. */
export const sumIgnoringMissing = (...values: ServiceValue[]) =>
  values.reduce<number>((subtotal, one) => subtotal + (asNumber(one) ?? 0), 0)

/** undefined when a value is missing: the sum of the others would read as the total. */
export function sumIfComplete(...values: ServiceValue[]): number | undefined {
  return values.every(value => asNumber(value) !== undefined) ? sumIgnoringMissing(...values) : undefined
}
export function differenceIfComplete(minuend: ServiceValue, subtracted: ServiceValue): number | undefined {
  return sumIfComplete(minuend, subtracted) === undefined
    ? undefined
    : sumIgnoringMissing(minuend) - sumIgnoringMissing(subtracted)
}

/** "85.67%" for 0.8567, "0.00%" for an empty value. */
export function percentText(value: ServiceValue): string {
  const fraction = asText(value) ? asNumber(value) : 0
  return fraction === undefined ? '' : `${twoDecimalText(fraction * 100)}%`
}

/** "yyyyMMdd", as the report actions expect it. */
export const dayDigits = (day: string) => day.replaceAll('-', '')
