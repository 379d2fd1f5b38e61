import { ofEach } from '../../ofEach'
import type { Staff } from '../staff'

interface Signing {
  /** The newest one; it ends those before. */
  certificate?: { serial: string; key: CryptoKey; ends: Date }
  stampPic?: string
  /** What the hospital has registered for signing, by its identifier. */
  records: Map<string, { content: string; isSigned: boolean }>
}

/** What the e-signature service knows of a doctor. */
export const signingOf = ofEach((_: Staff): Signing => ({ records: new Map() }))
