import { parseJson } from '@/shell/json'
import { asText, type ServiceValue } from './serviceValue'

/** The value of a JSON text from outside; undefined when it can't be read. */
export function readJson<T = any>(text: ServiceValue): T | undefined {
  try {
    return parseJson(asText(text)) ?? undefined
  } catch {
    return undefined
  }
}

/** The entries of a JSON list, without nulls; [] if the text holds no list. */
export function readJsonList<T = any>(text: ServiceValue): T[] {
  const list = readJson(text)
  return Array.isArray(list) ? list.filter(entry => entry !== null) : []
}
