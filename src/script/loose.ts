/** A field as services send it: 1 or "1", 4.2 or "4.2", null or nothing. */
export type Loose = string | number | null | undefined

/** '' for nothing. */
export const asText = (value: Loose): string => String(value ?? '')

/** undefined for nothing, for blanks and for a text that is no number; "1,234.5" is one. */
export function asNumber(value: Loose): number | undefined {
  const text = asText(value).trim()
  const isParted = /^-?\d{1,3}(,\d{3})+(\.\d+)?$/.test(text)
  const number = text ? Number(isParted ? text.replaceAll(',', '') : text) : NaN
  return Number.isFinite(number) ? number : undefined
}

/** Whether a value reads as one of the codes: `is(row.ZhuangTai, 1, 2)`. Nothing reads as ''. */
export function is(value: Loose, ...codes: Loose[]): boolean {
  const text = asText(value)
  for (const code of codes) if (asText(code) === text) return true
  return false
}

/** No rows, or nothing at all; a record is never empty. */
export const isEmpty = (content: unknown): boolean => ((content ?? '') as { length?: number }).length === 0

/** A record without its empty fields: in `{ ...known, ...withoutEmpty(row) }` nothing hides what is known. */
export const withoutEmpty = <Row extends object>(row: Row): Partial<Row> =>
  Object.fromEntries(Object.entries(row).filter(([, value]) => !isEmpty(value))) as Partial<Row>
