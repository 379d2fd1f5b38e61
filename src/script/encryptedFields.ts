import { withTimeout } from '@/shell/withTimeout'
import { atHospital } from './parameters'

type Row = Record<string, unknown>

/** Only hospital 7003 exchanges encrypted fields; the cipher is loaded for it alone. */
const isEncrypting = () => atHospital('7003')
const cipher = () => withTimeout(import('./sm4'))

/** Encrypts all values of the parameters but 0 and empty ones. undefined if the hospital wants them plain. */
export function encryptedParams(params: Row): Promise<Row> | undefined {
  if (!isEncrypting()) return
  return cipher().then(({ encrypt }) =>
    Object.fromEntries(
      Object.entries(params).map(([name, value]) => [name, value ? encrypt(String(value)) : value])
    )
  )
}

/** Decrypts the named fields of a record or of rows, also in rows inside them. */
export async function decryptedFields<T>(content: T, fields: string[]): Promise<T> {
  if (!isEncrypting()) return content
  const { decrypt } = await cipher()
  function decrypted(value: unknown): unknown {
    if (Array.isArray(value)) return value.map(decrypted)
    if (!value || typeof value !== 'object') return value
    return Object.fromEntries(
      Object.entries(value).map(([name, member]) => [
        name,
        fields.includes(name) ? decrypt(member) : decrypted(member)
      ])
    )
  }
  return decrypted(content) as T
}
