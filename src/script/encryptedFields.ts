import { withTimeout } from '@/shell/withTimeout'
import { isAtHospital } from './parameters'

type Params = Record<string, unknown>

/** Only hospital 7003 exchanges encrypted fields; the cipher is loaded for it alone. */
const hospitalEncrypts = () => isAtHospital('7003')
const loadCipher = () => withTimeout(import('./sm4'))

/** Encrypts all values of the parameters but 0 and empty ones. undefined if the hospital wants them plain. */
export function encryptParams(params: Params): Promise<Params> | undefined {
  if (!hospitalEncrypts()) return
  return loadCipher().then(({ encrypt }) =>
    Object.fromEntries(
      Object.entries(params).map(([name, value]) => [name, value ? encrypt(String(value)) : value])
    )
  )
}

/** Decrypts the named fields of a record or of rows, also in rows inside them. */
export async function decryptFields<T>(content: T, fieldNames: string[]): Promise<T> {
  if (!hospitalEncrypts()) return content
  const { decrypt } = await loadCipher()
  function decryptNested(value: unknown): unknown {
    if (Array.isArray(value)) return value.map(decryptNested)
    if (!value || typeof value !== 'object') return value
    return Object.fromEntries(
      Object.entries(value).map(([name, fieldValue]) => [
        name,
        fieldNames.includes(name) ? decrypt(fieldValue) : decryptNested(fieldValue)
      ])
    )
  }
  return decryptNested(content) as T
}
