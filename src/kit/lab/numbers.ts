import { asText, type Loose } from '@/script/loose'

const decimal = String.raw`[+-]?(?:\d+\.?\d*|\.\d+)(?:e[+-]?\d+)?`
const atStart = new RegExp(String.raw`^\s*${decimal}`, 'i')
const whole = new RegExp(String.raw`^\s*${decimal}\s*$`, 'i')

/** The number that a text begins with: 5.6 of "5.6 ↑"; "<0.1" and "阴性" have none. */
export function leadingNumber(text: Loose): number | undefined {
  const [digits] = atStart.exec(asText(text)) ?? []
  return digits === undefined ? undefined : Number(digits)
}

/** The number that a text is, from its first to its last character. */
export const wholeNumber = (text: Loose) => (whole.test(asText(text)) ? Number(text) : undefined)
