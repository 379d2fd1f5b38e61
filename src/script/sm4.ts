import { sm4 } from 'sm-crypto-v2'
import { utf8 } from '@/shell/text'
import { settings } from './settings'

const fieldKey = () => utf8(settings.fieldKey)

/** Field cipher of hospital 7003: SM4-ECB over UTF-8, hexadecimal; the service may write it in capitals. */
export const encrypt = (text: string): string => sm4.encrypt(text, fieldKey(), { output: 'string' })

/** The plain text of an encrypted field. An empty or plain value comes back as it is. */
export function decrypt<T>(text: T): T {
  if (typeof text !== 'string' || !/^(?:[0-9a-f]{32})+$/i.test(text)) return text
  try {
    const plain = sm4.decrypt(text, fieldKey(), { output: 'string' })
    // Many plain identifiers can be decrypted too, but don't encrypt back to themselves.
    return encrypt(plain) === text.toLowerCase() ? (plain as T) : text
  } catch {
    return text
  }
}

export { decrypt as SM4_decrypt, encrypt as SM4_encrypt }
