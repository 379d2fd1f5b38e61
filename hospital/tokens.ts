import { createHmac, randomUUID } from 'node:crypto'

/** Tokens that carry their owner's id, so that a sign-in outlives a restart of the server. */
export class Tokens {
  private ended = new Set<string>()

  constructor(private secret: string) {}

  issue(owner: string) {
    return this.seal(`${owner}.${randomUUID()}`)
  }

  ownerOf(token: string) {
    const [owner, id] = token.split('.')
    return !this.ended.has(token) && token === this.seal(`${owner}.${id}`) ? owner : undefined
  }

  end(token: string) {
    this.ended.add(token)
  }

  endAll() {
    this.secret = randomUUID()
  }

  private seal(text: string) {
    return `${text}.${createHmac('sha256', this.secret).update(text).digest('hex')}`
  }
}
