import { asText, type Loose } from '@/script/loose'

const decimal = String.raw`[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?`
const atStart = new RegExp(String.raw`^\s*${decimal}`, 'i')
const whole = new RegExp(String.raw`^\s*${decimal}\s*$`, 'i')

/** The number that a text begins with: 5.6 of "5.6 ↑"; "<0.1" and "阴性" have none. */
export function leadingNumber(text: Loose): number | undefined {
  const [digits] = atStart.exec(asText(text)) ?? []
  return digits === undefined ? undefined : Number(digits)
}

/** Before the number of ">33.3", "≤0.10" and "1:640". */
const limit = /^\s*(?:[<>≤≥＜＞]=?|1\s*[:：](?=\s*\d))\s*(?=[\d.])/

/** "8.2×10^2" */
const power = /^([\d.]+)\s*[×x*]\s*10\s*\^?\s*(\d+)$/i

/**
 * A value as machines and colleagues write it, for a chart: ">33.3" lies at 33.3, "HI" and "测不出" have no place of
 * their own, and each keeps its words.
 */
export function writtenValue(text: Loose): { value: number | undefined; text?: string } {
  const words = asText(text).trim()
  const number = words.replace(limit, '')
  const value = leadingNumber(number.replace(power, '$1e$2'))
  const isPlain = value !== undefined && number === words && !power.test(words)
  return { value, ...(words && !isPlain && { text: words }) }
}

/** The number that a text is, from its first to its last character. */
export const wholeNumber = (text: Loose) => (whole.test(asText(text)) ? Number(text) : undefined)
