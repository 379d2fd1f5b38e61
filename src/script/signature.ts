import { cbc } from '@noble/ciphers/aes.js'
import { toBase64, toUtf8 } from '@/shell/text'
import { dateToStr } from './dates'
import { settings } from './settings'

/** Signs a text: local time and text, in AES-128-CBC with PKCS7 and Base64. */
export const M_getSign = (text: string): string =>
  toBase64(
    cbc(toUtf8(settings.signKey), toUtf8(settings.signVector)).encrypt(
      toUtf8(dateToStr(new Date(), 'yyyyMMddhhmmss') + text)
    )
  )
