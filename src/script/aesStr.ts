import { cbc } from '@noble/ciphers/aes.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { toUtf8 } from '@/shell/text'
import { asText, type ServiceValue } from './serviceValue'
import { settings } from './settings'

/** A value for the query of an embedded page: AES-128-CBC with PKCS7, in hexadecimal digits. */
export const aesStr = (text: ServiceValue): string =>
  bytesToHex(cbc(toUtf8(settings.embeddedKey), toUtf8(settings.embeddedVector)).encrypt(toUtf8(asText(text))))
