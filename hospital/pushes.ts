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
export class Pushes {
  private phones = new Map<string, Phone>()

  constructor(private tokens: Tokens) {}

  private phone(id: string) {
    const phone = this.phones.get(id) ?? { tags: [], listeners: new Set() }
    this.phones.set(id, phone)
    return phone
  }

  /** Connects a phone until the returned function is called. */
  connect(id: string, tags: string[], send: (message: Push) => void) {
    const { listeners } = Object.assign(this.phone(id), { tags })
    listeners.add(send)
    return () => void listeners.delete(send)
  }

  claim(id: string, token: string) {
    this.phone(id).token = token
  }

  /** Sends to a person ("0020_1003") or a whole hospital ("0020"). Returns how many phones got it. */
  send(to: string, push: Push) {
    const isFor = ({ token = '', tags }: Phone) => {
      const person = this.tokens.ownerOf(token)
      return person === to || (tags.includes(to) && person?.startsWith(`${to}_`))
    }
    const reached = [...this.phones.values()].filter(phone => phone.listeners.size && isFor(phone))
    for (const { listeners } of reached) for (const send of listeners) send(push)
    return reached.length
  }
}
