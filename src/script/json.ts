import { asText, type Loose } from './loose'

const longNumber = /(?:^|[[:,\s])-?\d{16}/
const textOrLongNumber = /"[^"\\]*(?:\\.[^"\\]*)*"|([[:,\s]|^)(-?\d{16,})(?=\s*(?:[\],}]|$))/g

/** `JSON.parse`, but a whole number with more digits than a number can hold, as some ids have, comes as text. */
export const parseJson = (text: string) =>
  JSON.parse(
    longNumber.test(text)
      ? text.replace(textOrLongNumber, (found, before = '', digits = '') =>
          digits && !Number.isSafeInteger(Number(digits)) ? `${before}"${digits}"` : found
        )
      : text
  )

/** What a JSON text from outside stands for; undefined when it can't be read. */
export function readJson<T = any>(text: Loose): T | undefined {
  try {
    return parseJson(asText(text)) ?? undefined
  } catch {
    return undefined
  }
}

/** The entries of a list in such a text, without its nulls; none when it is no list. */
export function readJsonList<T = any>(text: Loose): T[] {
  const list = readJson(text)
  return Array.isArray(list) ? list.filter(entry => entry !== null) : []
}
