import { asText, type ServiceValue } from '@/script/serviceValue'

export const decimalPattern = String.raw`[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?`
const leadingDecimalPattern = new RegExp(String.raw`^\s*${decimalPattern}`, 'i')
/** A number, maybe with a unit or an arrow, but with no words that say more about it. */
const plainNumberPattern = new RegExp(String.raw`^${decimalPattern}[^\d+(]*$`, 'i')

const superscriptDigits = '⁰¹²³⁴⁵⁶⁷⁸⁹'
const comparisonSigns = { '﹤': '<', '﹥': '>', '≦': '≤', '≧': '≥', '⩽': '≤', '⩾': '≥' }

/** Turns "１２.5" into "12.5", "≦0.1" into "≤0.1", "1,250" into "1250" and "10⁴" into "10^4". */
export const normaliseNumberText = (text: ServiceValue) =>
  asText(text)
    .replace(/[！-～]/g, character => String.fromCharCode(character.charCodeAt(0) - 0xfee0))
    .replace(/[﹤﹥≦≧⩽⩾]/g, sign => comparisonSigns[sign as keyof typeof comparisonSigns])
    .replace(/(\d),(?=\d{3}(?!\d))/g, '$1')
    .replace(
      /[⁰¹²³⁴-⁹]+/g,
      signs => `^${Array.from(signs, sign => superscriptDigits.indexOf(sign)).join('')}`
    )

/** The number that a text begins with: 5.6 of "5.6 ↑"; "<0.1" and "阴性" have none. */
export function leadingNumber(text: ServiceValue): number | undefined {
  const [digits] = leadingDecimalPattern.exec(normaliseNumberText(text)) ?? []
  return digits === undefined ? undefined : Number(digits)
}

/** What stands before the number in ">33.3", "≤0.10", "1:640" and ">1:1280". */
const valuePrefixPattern = /^\s*(?:[<>≤≥]=?)?\s*(?:1\s*:(?=\s*\d))?\s*(?=[\d.])/

/** Writes "8.2×10^2" as "8.2e2". */
export const withoutPowersOfTen = (text: string) =>
  text.replace(/([\d.]+)\s*[×x*]\s*10\s*\^?\s*(\d+)/gi, '$1e$2')

/**
 * Reads a value as machines and colleagues write it, for a chart: ">33.3" is drawn at 33.3, "HI" and "测不出" have no
 * number, and all of them keep their text.
 */
export function readValue(text: ServiceValue): { value: number | undefined; text?: string } {
  const writtenText = asText(text).trim()
  const plainText = normaliseNumberText(writtenText)
  const value = leadingNumber(withoutPowersOfTen(plainText.replace(valuePrefixPattern, '')))
  return { value, ...(writtenText && !plainNumberPattern.test(plainText) && { text: writtenText }) }
}
