import { inTime } from '@/shell/inTime'
import { atHospital } from './parameters'

type Row = Record<string, unknown>

/** Only hospital 7003 exchanges encrypted fields; the cipher is loaded for it alone. */
const isEncrypting = () => atHospital('7003')
const cipher = () => inTime(import('./sm4'))

/** Parameters with every value that is not empty encrypted; undefined where the hospital wants them plain. */
export function encryptedParams(params: Row): Promise<Row> | undefined {
  if (!isEncrypting()) return
  return cipher().then(({ encrypt }) =>
    Object.fromEntries(
      Object.entries(params).map(([name, value]) => [name, value ? encrypt(String(value)) : value])
    )
  )
}

/** Rows, or one record, with these fields in plain text, also those of rows within them. */
export async function decryptedFields<T>(content: T, fields: string[]): Promise<T> {
  if (!isEncrypting()) return content
  const { decrypt } = await cipher()
  function open(value: unknown): unknown {
    if (Array.isArray(value)) return value.map(open)
    if (!value || typeof value !== 'object') return value
    return Object.fromEntries(
      Object.entries(value).map(([name, member]) => [
        name,
        fields.includes(name) ? decrypt(member) : open(member)
      ])
    )
  }
  return open(content) as T
}
