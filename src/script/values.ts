import type { ExternalName } from '@/shell/events'
import { storage } from '@/shell/storage'
import { asText, equals, type ServiceValue } from './serviceValue'

/** '' for an absent value, any other value as it is. */
export const checkValue = <T>(value: T) =>
  (value ?? '') as T extends null | undefined ? '' : NonNullable<T> | ''

/** A value followed by its unit, with × between two digits: "12.5×10^9/L". */
export const valueWithUnit = (value: ServiceValue, unit: ServiceValue) =>
  asText(value) + (/\d$/.test(asText(value)) && /^\d/.test(asText(unit)) ? '×' : '') + asText(unit)

/** "name(text)", the name alone, or nothing without a name. */
export const withBrackets = (name: ServiceValue, bracketText: ServiceValue) =>
  asText(name) + (equals('', name, bracketText) ? '' : `(${bracketText})`)

export const trimAll = (text: string) => text.replace(/\s/g, '')
export const strToArray = (text: string | null | undefined, separator: string) => text?.split(separator) ?? []
/** Joins a list; empty elements at its start leave no separator. Public API that no page here uses. */
export const arrayToStr = (list: unknown[] | null | undefined, separator: string): string =>
  (list ?? []).reduce<string>((text, item) => (text && text + separator) + String(item ?? ''), '')

/** Adds an item to a comma-separated list. */
export const setSplitStr = (listText: string | null | undefined, item: string) =>
  listText ? `${listText},${item}` : item

/** Stores every field of a row under the field's name. Public API that no page here uses. */
export const setStorageWithObj = (row: object) => {
  for (const [key, value] of Object.entries(row)) storage.set(key as ExternalName, value)
}

/** Removes "+86", blanks and invisible characters, which a phone may add when it fills in a number. */
export const phoneNumberIn = (text: string) =>
  text
    .normalize('NFKC')
    .replace(/\D/g, '')
    .replace(/^(00)?86(?=1\d{10}$)/, '')
export const checkPhoneNumber = (text: string) => /^1[3-9]\d{9}$/.test(text)
export const checkPassword = (text: string) => /^[0-9A-Za-z]{6,15}$/.test(text)

/** Public API that no page here uses. */
export const reqAnimationFrame = (run: () => void) => requestAnimationFrame(() => run())
