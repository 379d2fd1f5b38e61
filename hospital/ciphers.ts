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

const createSignatureCipher = () => cbc(utf8ToBytes(sampleSignKey), utf8ToBytes(sampleSignVector))
const toBase64 = (bytes: Uint8Array) => btoa(Array.from(bytes, byte => String.fromCharCode(byte)).join(''))
const fromBase64 = (text: string) => Uint8Array.from(atob(text), char => char.charCodeAt(0))
const fieldKey = utf8ToBytes(sampleFieldKey)

/** Signs a text, which begins with the time of the signature. */
export const signText = (text: string) => toBase64(createSignatureCipher().encrypt(utf8ToBytes(text)))

/** The signed text, '' when the signature was made with other keys. */
export function readSignedText(encodedSignature: string) {
  try {
    return bytesToUtf8(createSignatureCipher().decrypt(fromBase64(encodedSignature)))
  } catch {
    return ''
  }
}

/** A decrypted value from the query of an embedded page, '' if it was encrypted with other keys. */
export function decryptEmbeddedValue(hex = '') {
  try {
    const cipher = cbc(utf8ToBytes(sampleEmbeddedKey), utf8ToBytes(sampleEmbeddedVector))
    return bytesToUtf8(cipher.decrypt(hexToBytes(hex)))
  } catch {
    return ''
  }
}

const encryptField = (value: unknown) => sm4.encrypt(String(value), fieldKey)

const encryptingHospitalId = '7003'

/** The parameters as the app sends them: at hospital 7003 every value that is not empty is encrypted. */
export function encryptParams(params: unknown, hospitalId: string) {
  if (hospitalId !== encryptingHospitalId || typeof params !== 'object' || !params || Array.isArray(params))
    return params
  return Object.fromEntries(
    Object.entries(params).map(([field, value]) => [field, value && encryptField(value)])
  )
}

/** The row with these fields encrypted, if the user's hospital is 7003. */
export function withEncryptedFields<Row extends object>(
  hospitalId: string,
  row: Row,
  ...fieldNames: (keyof Row)[]
): Row {
  if (hospitalId !== encryptingHospitalId) return row
  return { ...row, ...Object.fromEntries(fieldNames.map(field => [field, encryptField(row[field] ?? '')])) }
}
