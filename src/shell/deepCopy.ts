/** A deep copy of plain data, as JSON would keep it; files and other class instances are shared. */
export function deepCopy<T>(value: T): T {
  if (value === null || typeof value !== 'object') return value
  if (Array.isArray(value)) return value.map(item => (item === undefined ? null : deepCopy(item))) as T
  if (value instanceof Date) return value.toJSON() as T
  const prototype = Object.getPrototypeOf(value)
  if (prototype !== Object.prototype && prototype !== null) return value
  const result: Record<string, unknown> = {}
  for (const [key, member] of Object.entries(value)) {
    if (member !== undefined && typeof member !== 'function') result[key] = deepCopy(member)
  }
  return result as T
}
