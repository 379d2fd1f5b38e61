import { cbc } from '@noble/ciphers/aes.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { dateToStr } from '@/script/dates'
import { settings } from '@/script/settings'
import { utf8 } from '@/shell/text'

/** "own": the site of hospital 0009. */
export type PartySite = 'general' | 'own'

/** The address tells the site who is reading, for this day only. Never log or share it. */
export function partyAddress(site: PartySite, staffNumber: string, day: Date): string {
  const { page, key } = {
    general: { page: `${settings.partySite}garden?sn=`, key: settings.partyKey },
    own: { page: `${settings.ownPartySite}hemiaotai?zhigonggh=`, key: settings.ownPartyKey }
  }[site]
  const vector = dateToStr(day, 'yyyyMMdd') + settings.partyVectorEnd
  return page + bytesToHex(cbc(utf8(key), utf8(vector)).encrypt(utf8(staffNumber)))
}
