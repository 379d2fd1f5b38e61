/** A field as services send it: 1 or "1", 4.2 or "4.2", null or nothing. */
export type ServiceValue = string | number | null | undefined

/** '' for null and undefined. */
export const asText = (value: ServiceValue): string => String(value ?? '')

/** undefined for a value that is empty or no number. "1,234.5" is a number. */
export function asNumber(value: ServiceValue): number | undefined {
  const text = asText(value).trim()
  const hasSeparators = /^-?\d{1,3}(,\d{3})+(\.\d+)?$/.test(text)
  const number = text ? Number(hasSeparators ? text.replaceAll(',', '') : text) : NaN
  return Number.isFinite(number) ? number : undefined
}

/** A code as the key of a table. Some hospitals pad their codes with blanks, as "1 ". */
export const asCode = (value: ServiceValue): string => asText(value).trim()

/**
 * Whether a value is one of the codes: `equals(row.ZhuangTai, 1, 2)`. null, undefined and blanks count as '', and "1 "
 * counts as 1.
 */
export function equals(value: ServiceValue, ...codes: ServiceValue[]): boolean {
  const text = asCode(value)
  for (const code of codes) if (asCode(code) === text) return true
  return false
}

/** The first id that is neither empty nor 0, which some services send for none; '' if there is no such id. */
export const firstId = <Id extends ServiceValue>(...ids: Id[]) => ids.find(id => !equals(id, '', 0)) ?? ''

/** True for null, undefined, '' and a list without rows; a record is never empty. */
export const isEmpty = (content: unknown): boolean => ((content ?? '') as { length?: number }).length === 0

/** A record without its empty fields, so that `{ ...known, ...withoutEmpty(row) }` loses nothing that is known. */
export const withoutEmpty = <Row extends object>(row: Row): Partial<Row> =>
  Object.fromEntries(Object.entries(row).filter(([, value]) => !isEmpty(value))) as Partial<Row>
