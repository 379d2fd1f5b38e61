const isPlainNumber = (value: unknown) =>
  typeof value === 'string' && /^-?\d{1,15}(\.\d+)?$/.test(value) && String(Number(value)) === value

const isCodeField = (name: string) => /(ZT|BZ|LX|LB|QK|XingBie)$/.test(name)

/**
 * Replaces numeric texts by numbers and the reverse, and empty texts by null, as some services answer them. Codes that
 * are texts then end in a blank.
 */
export function withMixedTypes(content: unknown): unknown {
  return JSON.parse(JSON.stringify(content ?? null), (key, value) => {
    if (!key || !['number', 'string'].includes(typeof value)) return value
    if (isPlainNumber(value)) return Number(value)
    return value === '' ? null : `${value}${isCodeField(key) ? ' ' : ''}`
  })
}

const toTextId = (value: unknown) => (typeof value === 'number' ? String(value) : value)

/** Turns ids into texts again, also in lists, and removes the blanks of codes, because the app sends both as it got them. */
export function withTextIds<T>(params: T): T {
  return JSON.parse(JSON.stringify(params ?? null), (key, value) => {
    if (isCodeField(key) && typeof value === 'string') return value.trimEnd()
    if (key && !/(I[Dd]s?|Hao|DM|GH|BM|KH|ZH|Empi)$/.test(key)) return value
    return Array.isArray(value) ? value.map(toTextId) : toTextId(value)
  })
}
