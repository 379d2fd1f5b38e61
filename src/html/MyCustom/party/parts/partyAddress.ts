import { cbc } from '@noble/ciphers/aes.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { dateToStr } from '@/script/dates'
import { settings } from '@/script/settings'
import { toUtf8 } from '@/shell/text'

/** "own": the site of hospital 0009. */
export type PartySite = 'general' | 'own'

/** The address tells the site who is reading, for this day only. Never log or share it. */
export function buildPartyAddress(site: PartySite, staffNumber: string, day: Date): string {
  const { page: pageAddress, key: encryptionKey } = {
    general: { page: `${settings.partySiteAddress}garden?sn=`, key: settings.partyKey },
    own: {
      page: `${settings.hospital0009PartySiteAddress}hemiaotai?zhigonggh=`,
      key: settings.hospital0009PartyKey
    }
  }[site]
  const initialVector = dateToStr(day, 'yyyyMMdd') + settings.partyVectorEnd
  return (
    pageAddress + bytesToHex(cbc(toUtf8(encryptionKey), toUtf8(initialVector)).encrypt(toUtf8(staffNumber)))
  )
}
