import { parseJson } from '@/shell/json'
import { asText, type Loose } from './loose'

/** The value of a JSON text from outside; undefined when it can't be read. */
export function readJson<T = any>(text: Loose): T | undefined {
  try {
    return parseJson(asText(text)) ?? undefined
  } catch {
    return undefined
  }
}

/** The entries of a JSON list, without nulls; [] if the text holds no list. */
export function readJsonList<T = any>(text: Loose): T[] {
  const list = readJson(text)
  return Array.isArray(list) ? list.filter(entry => entry !== null) : []
}
