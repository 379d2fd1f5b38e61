import { cbc } from '@noble/ciphers/aes.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { utf8 } from '@/shell/text'
import { asText, type Loose } from './loose'
import { settings } from './settings'

/** A value for the query of an embedded page: AES-128-CBC with PKCS7, in hexadecimal digits. */
export const aesStr = (text: Loose): string =>
  bytesToHex(cbc(utf8(settings.embeddedKey), utf8(settings.embeddedVector)).encrypt(utf8(asText(text))))
