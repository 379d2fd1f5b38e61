import { parseJson } from '@/shell/json'
import { asText, type Loose } from './loose'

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
