import { cbc } from '@noble/ciphers/aes.js'
import { bytesToUtf8, hexToBytes, utf8ToBytes } from '@noble/ciphers/utils.js'
import { sm4 } from 'sm-crypto-v2'
import {
  sampleEmbeddedKey,
  sampleEmbeddedVector,
  sampleFieldKey,
  sampleSignKey,
  sampleSignVector
} from '../config/sample'

const signature = () => cbc(utf8ToBytes(sampleSignKey), utf8ToBytes(sampleSignVector))
const toBase64 = (bytes: Uint8Array) => btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))
const fromBase64 = (text: string) => Uint8Array.from(atob(text), char => char.charCodeAt(0))
const fieldKey = utf8ToBytes(sampleFieldKey)

/** Signs a text, which begins with the time of the signature. */
export const sign = (text: string) => toBase64(signature().encrypt(utf8ToBytes(text)))

/** The signed text, '' when the signature was made with other keys. */
export function openSign(sign: string) {
  try {
    return bytesToUtf8(signature().decrypt(fromBase64(sign)))
  } catch {
    return ''
  }
}

/** A decrypted value from the query of an embedded page, '' if it was encrypted with other keys. */
export function openEmbedded(hex = '') {
  try {
    const cipher = cbc(utf8ToBytes(sampleEmbeddedKey), utf8ToBytes(sampleEmbeddedVector))
    return bytesToUtf8(cipher.decrypt(hexToBytes(hex)))
  } catch {
    return ''
  }
}

const encryptField = (value: unknown) => sm4.encrypt(String(value), fieldKey)

const encryptingHospital = '7003'

/** The parameters as the app sends them: at hospital 7003 every value that is not empty is encrypted. */
export function encryptParams(params: unknown, hospitalId: string) {
  if (hospitalId !== encryptingHospital || typeof params !== 'object' || !params || Array.isArray(params))
    return params
  return Object.fromEntries(
    Object.entries(params).map(([field, value]) => [field, value && encryptField(value)])
  )
}

/** The row with these fields encrypted, if the user's hospital is 7003. */
export function encryptFor<Row extends object>(hospitalId: string, row: Row, ...fields: (keyof Row)[]): Row {
  if (hospitalId !== encryptingHospital) return row
  return { ...row, ...Object.fromEntries(fields.map(field => [field, encryptField(row[field] ?? '')])) }
}
