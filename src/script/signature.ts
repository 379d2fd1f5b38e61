import { cbc } from '@noble/ciphers/aes.js'
import { base64, utf8 } from '@/shell/text'
import { dateToStr } from './dates'
import { settings } from './settings'

/** Signs a text: local time and text, in AES-128-CBC with PKCS7 and Base64. */
export const M_getSign = (text: string): string =>
  base64(
    cbc(utf8(settings.signKey), utf8(settings.signVector)).encrypt(
      utf8(dateToStr(new Date(), 'yyyyMMddhhmmss') + text)
    )
  )
