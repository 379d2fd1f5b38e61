import type { Tokens } from './tokens'

export interface Push {
  title: string
  text: string
  /** What the notification is about; `新消息模块` is its kind. */
  extra?: Record<string, unknown>
}

/** A phone as the push service sees it. */
interface Phone {
  /** Groups whose pushes it wants. */
  tags: string[]
  /** The sign-in that claimed the phone; its pushes end with it. */
  token?: string
  /** One for each tab in which the app is open. */
  lines: Set<(message: Push) => void>
}

/** The push service. Phones are known by a registration id that only they and the hospital know. */
export class Pushes {
  private phones = new Map<string, Phone>()

  constructor(private tokens: Tokens) {}

  private phone(id: string) {
    const phone = this.phones.get(id) ?? { tags: [], lines: new Set() }
    this.phones.set(id, phone)
    return phone
  }

  /** A phone is there, until the returned function is called. */
  connect(id: string, tags: string[], send: (message: Push) => void) {
    const { lines } = Object.assign(this.phone(id), { tags })
    lines.add(send)
    return () => void lines.delete(send)
  }

  claim(id: string, token: string) {
    this.phone(id).token = token
  }

  /** To a person ("0020_1003"), or to a hospital ("0020") for all its people. Answers how many phones got it. */
  send(to: string, push: Push) {
    const isFor = ({ token = '', tags }: Phone) => {
      const person = this.tokens.ownerOf(token)
      return person === to || (tags.includes(to) && person?.startsWith(`${to}_`))
    }
    const reached = [...this.phones.values()].filter(phone => phone.lines.size && isFor(phone))
    for (const { lines } of reached) for (const send of lines) send(push)
    return reached.length
  }
}
