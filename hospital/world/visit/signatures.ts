import { memoize } from '../../memoize'
import type { Staff } from '../staff'

interface SigningProfile {
  /** Only the newest is valid. */
  certificate?: { serial: string; key: CryptoKey; expiresAt: Date }
  stampPic?: string
  /** What the hospital has registered for signing, by its identifier. */
  records: Map<string, { content: string; isSigned: boolean }>
}

/** What the e-signature service knows of a doctor. */
export const signingProfileOf = memoize((_: Staff): SigningProfile => ({ records: new Map() }))
