const isPlainNumber = (text: string) => /^-?\d{1,15}(\.\d+)?$/.test(text) && String(Number(text)) === text

/** A content as a careless service sends it: numbers for numeric texts and the reverse, null for empty texts. */
export function roughened(content: unknown): unknown {
  return JSON.parse(JSON.stringify(content ?? null), (key, value) => {
    if (!key) return value
    if (typeof value === 'number') return String(value)
    if (typeof value !== 'string') return value
    return isPlainNumber(value) ? Number(value) : value || null
  })
}

const asId = (value: unknown) => (typeof value === 'number' ? String(value) : value)

/** Such a service takes back the ids that it has sent as numbers, also a list of them. */
export function smoothed<T>(params: T): T {
  return JSON.parse(JSON.stringify(params ?? null), (key, value) => {
    if (key && !/(I[Dd]s?|Hao|DM|GH|BM|KH|ZH|Empi)$/.test(key)) return value
    return Array.isArray(value) ? value.map(asId) : asId(value)
  })
}
