import { createHmac, randomUUID } from 'node:crypto'

/** Tokens that carry their owner's id, so that a sign-in outlives a restart of the server. */
export class Tokens {
  private revokedTokens = new Set<string>()

  constructor(private secret: string) {}

  issue(ownerId: string) {
    return this.withSignature(`${ownerId}.${randomUUID()}`)
  }

  ownerIdOf(token: string) {
    const [ownerId, tokenId] = token.split('.')
    return !this.revokedTokens.has(token) && token === this.withSignature(`${ownerId}.${tokenId}`)
      ? ownerId
      : undefined
  }

  revoke(token: string) {
    this.revokedTokens.add(token)
  }

  revokeAll() {
    this.secret = randomUUID()
  }

  private withSignature(text: string) {
    return `${text}.${createHmac('sha256', this.secret).update(text).digest('hex')}`
  }
}
