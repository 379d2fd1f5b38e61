import { oncePer } from '../../oncePer'
import type { Staff } from '../staff'

interface Signing {
  /** Only the newest is valid. */
  certificate?: { serial: string; key: CryptoKey; ends: Date }
  stampPic?: string
  /** What the hospital has registered for signing, by its identifier. */
  records: Map<string, { content: string; isSigned: boolean }>
}

/** What the e-signature service knows of a doctor. */
export const signingOf = oncePer((_: Staff): Signing => ({ records: new Map() }))
