import { storage } from '@/shell/storage'
import { asText, is, type Loose } from './loose'

/** '' for an absent value, any other value as it is. */
export const checkValue = <T>(value: T) =>
  (value ?? '') as T extends null | undefined ? '' : NonNullable<T> | ''

/** A value directly followed by its unit: "12.5×10^9/L", whose unit would else read as more digits. */
export const measured = (value: Loose, unit: Loose) =>
  asText(value) + (/\d$/.test(asText(value)) && /^\d/.test(asText(unit)) ? '×' : '') + asText(unit)

/** "name(more)", the name alone, or nothing without a name. */
export const withBrackets = (name: Loose, more: Loose) =>
  asText(name) + (is('', name, more) ? '' : `(${more})`)

export const trimAll = (text: string) => text.replace(/\s/g, '')
export const strToArray = (text: string | null | undefined, separator: string) => text?.split(separator) ?? []
/** Joins a list; empty elements at its start leave no separator. Promised by name, no page uses it. */
export const arrayToStr = (list: unknown[] | null | undefined, separator: string): string =>
  (list ?? []).reduce<string>((text, item) => (text && text + separator) + String(item ?? ''), '')

/** A comma-separated list with one item more. */
export const setSplitStr = (list: string | null | undefined, item: string) =>
  list ? `${list},${item}` : item

/** Stores every member of a row under its own name. Promised by name, no page uses it. */
export const setStorageWithObj = (row: object) => {
  for (const [key, value] of Object.entries(row)) storage.set(key, value)
}

/** A phone suggests "+86 138 1234 5678", and so it stands among its contacts, even between signs that nobody sees. */
export const phoneNumberIn = (text: string) =>
  text
    .normalize('NFKC')
    .replace(/\D/g, '')
    .replace(/^(00)?86(?=1\d{10}$)/, '')
export const checkPhoneNumber = (text: string) => /^1[3-9]\d{9}$/.test(text)
export const checkPassword = (text: string) => /^[0-9A-Za-z]{6,15}$/.test(text)

/** Promised by name, no page uses it. */
export const reqAnimationFrame = (run: () => void) => requestAnimationFrame(() => run())
