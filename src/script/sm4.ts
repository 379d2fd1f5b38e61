import { sm4 } from 'sm-crypto-v2'
import { toUtf8 } from '@/shell/text'
import { settings } from './settings'

const readFieldKey = () => toUtf8(settings.fieldKey)

/** Field cipher of hospital 7003: SM4-ECB over UTF-8, hexadecimal; the service may write it in capitals. */
export const encrypt = (text: string): string => sm4.encrypt(text, readFieldKey(), { output: 'string' })

/** The plain text of an encrypted field. An empty or plain value comes back as it is. */
export function decrypt<T>(text: T): T {
  if (typeof text !== 'string' || !/^(?:[0-9a-f]{32})+$/i.test(text)) return text
  try {
    const plainText = sm4.decrypt(text, readFieldKey(), { output: 'string' })
    // Many plain identifiers can be decrypted too, but don't encrypt back to themselves.
    return encrypt(plainText) === text.toLowerCase() ? (plainText as T) : text
  } catch {
    return text
  }
}

export { decrypt as SM4_decrypt, encrypt as SM4_encrypt }
