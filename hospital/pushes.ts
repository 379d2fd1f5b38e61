import type { Tokens } from './tokens'

export interface Push {
  title: string
  text: string
  /** What the notification is about; `新消息模块` is its kind. */
  extra?: Record<string, unknown>
}

/** A phone as the push service sees it. */
interface Phone {
  /** Groups whose pushes the phone wants. */
  tags: string[]
  /** Token of the sign-in that claimed the phone. Pushes end with that sign-in. */
  token?: string
  /** One for each open tab of the app. */
  listeners: Set<(message: Push) => void>
}

/** The push service. Phones are known by a registration id that only they and the hospital know. */
export class PushService {
  private phones = new Map<string, Phone>()

  constructor(private tokens: Tokens) {}

  private findOrAddPhone(registrationId: string) {
    const phone = this.phones.get(registrationId) ?? { tags: [], listeners: new Set() }
    this.phones.set(registrationId, phone)
    return phone
  }

  /** Connects a phone until the returned function is called. */
  connect(registrationId: string, tags: string[], listener: (message: Push) => void) {
    const { listeners } = Object.assign(this.findOrAddPhone(registrationId), { tags })
    listeners.add(listener)
    return () => void listeners.delete(listener)
  }

  claimPhone(registrationId: string, token: string) {
    this.findOrAddPhone(registrationId).token = token
  }

  /** Sends to a person ("0020_1003") or a whole hospital ("0020"). Returns how many phones got it. */
  send(recipientId: string, push: Push) {
    const belongsToRecipient = ({ token = '', tags }: Phone) => {
      const personId = this.tokens.ownerIdOf(token)
      return (
        personId === recipientId || (tags.includes(recipientId) && personId?.startsWith(`${recipientId}_`))
      )
    }
    const reachedPhones = [...this.phones.values()].filter(
      phone => phone.listeners.size && belongsToRecipient(phone)
    )
    for (const { listeners } of reachedPhones) for (const listener of listeners) listener(push)
    return reachedPhones.length
  }
}
