import { asText, type Loose } from '@/script/loose'

export const decimal = String.raw`[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?`
const atStart = new RegExp(String.raw`^\s*${decimal}`, 'i')
/** A number, maybe with a unit or an arrow, but with no words that say more about it. */
const alone = new RegExp(String.raw`^${decimal}[^\d+(]*$`, 'i')

const raised = '⁰¹²³⁴⁵⁶⁷⁸⁹'
const compared = { '﹤': '<', '﹥': '>', '≦': '≤', '≧': '≥', '⩽': '≤', '⩾': '≥' }

/** Turns "１２.5" into "12.5", "≦0.1" into "≤0.1", "1,250" into "1250" and "10⁴" into "10^4". */
export const normaliseSigns = (text: Loose) =>
  asText(text)
    .replace(/[！-～]/g, sign => String.fromCharCode(sign.charCodeAt(0) - 0xfee0))
    .replace(/[﹤﹥≦≧⩽⩾]/g, sign => compared[sign as keyof typeof compared])
    .replace(/(\d),(?=\d{3}(?!\d))/g, '$1')
    .replace(/[⁰¹²³⁴-⁹]+/g, signs => `^${Array.from(signs, sign => raised.indexOf(sign)).join('')}`)

/** The number that a text begins with: 5.6 of "5.6 ↑"; "<0.1" and "阴性" have none. */
export function leadingNumber(text: Loose): number | undefined {
  const [digits] = atStart.exec(normaliseSigns(text)) ?? []
  return digits === undefined ? undefined : Number(digits)
}

/** What stands before the number in ">33.3", "≤0.10", "1:640" and ">1:1280". */
const limit = /^\s*(?:[<>≤≥]=?)?\s*(?:1\s*:(?=\s*\d))?\s*(?=[\d.])/

/** Writes "8.2×10^2" as "8.2e2". */
export const withoutPowers = (text: string) => text.replace(/([\d.]+)\s*[×x*]\s*10\s*\^?\s*(\d+)/gi, '$1e$2')

/**
 * Reads a value as machines and colleagues write it, for a chart: ">33.3" is drawn at 33.3, "HI" and "测不出" have no
 * number, and all of them keep their text.
 */
export function writtenValue(text: Loose): { value: number | undefined; text?: string } {
  const words = asText(text).trim()
  const usual = normaliseSigns(words)
  const value = leadingNumber(withoutPowers(usual.replace(limit, '')))
  return { value, ...(words && !alone.test(usual) && { text: words }) }
}
