const isPlainNumber = (text: string) => /^-?\d{1,15}(\.\d+)?$/.test(text) && String(Number(text)) === text

/** Replaces numeric texts by numbers and the reverse, and empty texts by null, as some services answer them. */
export function withMixedTypes(content: unknown): unknown {
  return JSON.parse(JSON.stringify(content ?? null), (key, value) => {
    if (!key) return value
    if (typeof value === 'number') return String(value)
    if (typeof value !== 'string') return value
    return isPlainNumber(value) ? Number(value) : value || null
  })
}

const toTextId = (value: unknown) => (typeof value === 'number' ? String(value) : value)

/** Turns ids into texts again, also in lists, because the app sends them back as the numbers that it got. */
export function withTextIds<T>(params: T): T {
  return JSON.parse(JSON.stringify(params ?? null), (key, value) => {
    if (key && !/(I[Dd]s?|Hao|DM|GH|BM|KH|ZH|Empi)$/.test(key)) return value
    return Array.isArray(value) ? value.map(toTextId) : toTextId(value)
  })
}
