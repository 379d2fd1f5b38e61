import type { WebSocket } from 'ws'
import type { ChatAnswer } from '../src/shell/chatTypes'
import type { Hospital } from './hospital'
import { Refusal } from './service'
import { chatCalls, messagesSince } from './world/chat/calls'
import { talkOf } from './world/chat/talk'

interface Order {
  /** Signs in to the chat. */
  connect?: string
  /** The last message that the phone heard before its line broke. */
  since?: number
  /** A question to the chat service: its number, name and arguments. */
  call?: number
  name?: string
  args?: unknown[]
  /** Registration id of a phone that takes pushes, and the groups whose pushes it wants. */
  register?: string
  tags?: string[]
}

/**
 * Messages from the hospital to open apps: each connects to `live`, sends orders and gets `{"kind", "message"}`.
 * In the chat a person's newest phone takes the line from the one before.
 */
export class Live {
  private sockets = new Set<WebSocket>()
  private chats = new Map<string, WebSocket>()

  constructor(private hospital: Hospital) {}

  /** To a person such as "0020_1003"; answers how many phones it reached. */
  chat(to: string, message: object) {
    const socket = this.chats.get(to)
    if (socket) tell(socket, 'chat', message)
    return socket ? 1 : 0
  }

  connect(socket: WebSocket) {
    this.sockets.add(socket)
    let leave = () => {}
    socket.on('message', data => {
      const { connect: token, since, call, name = '', args = [], register: id, tags } = read(String(data))
      if (token) this.joinChat(socket, String(token), since)
      const user = call && [...this.chats].find(([, own]) => own === socket)?.[0]
      if (user) {
        const answer = { call, ...this.call(user, name, args) }
        void this.hospital.faults.pass(`chat.${name}`).then(() => tell(socket, 'answer', answer))
      }
      if (!id) return
      leave()
      leave = this.hospital.pushes.connect(id, Array.isArray(tags) ? tags : [], push =>
        tell(socket, 'push', push)
      )
      tell(socket, 'registered')
    })
    // A message too long or a frame that is none.
    socket.on('error', () => socket.terminate())
    socket.on('close', () => {
      this.sockets.delete(socket)
      leave()
      for (const [user, own] of this.chats) if (own === socket) this.chats.delete(user)
    })
  }

  private joinChat(socket: WebSocket, token: string, since?: number) {
    const user = this.hospital.tokens.ownerOf(token)
    if (!user) return tell(socket, 'status', 'TOKEN_INCORRECT')
    const before = this.chats.get(user)
    this.chats.set(user, socket)
    tell(socket, 'status', 'CONNECTED')
    if (since)
      for (const message of messagesSince(this.institutionOf(user), user, since)) this.chat(user, message)
    else tell(socket, 'position', this.hospital.clock.now().getTime() - 1)
    if (!before || before === socket) return
    tell(before, 'status', 'KICKED')
    before.close()
  }

  private institutionOf(user: string) {
    return this.hospital.world.institution(user.split('_')[0])
  }

  /** Answers a person's question to the chat service. Tests know it as the action "chat." and its name. */
  call(user: string, name: string, args: unknown[]): ChatAnswer<any> {
    const { clock, calls, faults } = this.hospital
    const institution = this.institutionOf(user)
    talkOf(institution).chat.deliver = (to, message) => this.chat(to, message)
    const known: Record<string, (...args: any[]) => unknown> = chatCalls(institution, user, clock.now())
    try {
      calls.push({ action: `chat.${name}`, params: args })
      if (faults.next(`chat.${name}`) || !Object.hasOwn(known, name)) return { code: -1 }
      return { result: known[name](...args) }
    } catch (error) {
      return { code: error instanceof Refusal ? error.code : -1 }
    }
  }

  isOnline(user: string) {
    return this.chats.has(user)
  }

  /** Breaks a person's line to the chat, as a lift would. */
  cut(user: string) {
    this.chats.get(user)?.terminate()
    this.chats.delete(user)
  }

  close() {
    for (const socket of this.sockets) socket.close()
  }
}

const tell = (socket: WebSocket, kind: string, message?: unknown) =>
  socket.send(JSON.stringify({ kind, message }))

function read(text: string): Order {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}
