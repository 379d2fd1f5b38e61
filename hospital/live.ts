import type { WebSocket } from 'ws'
import type { ChatAnswer } from '../src/shell/chatTypes'
import type { Hospital } from './hospital'
import { Refusal } from './service'
import { chatCalls, messagesSince } from './world/chat/calls'
import { talkOf } from './world/chat/talk'

interface PhoneMessage {
  /** Token that signs in to the chat. */
  connect?: string
  /** Id of the last message that the phone got before it lost the connection. */
  since?: number
  /** A call to the chat service: its number, name and arguments. */
  call?: number
  name?: string
  args?: unknown[]
  /** Registration id of a phone that takes pushes, and the groups whose pushes it wants. */
  register?: string
  tags?: string[]
}

/**
 * Sockets between open apps and the hospital. An app connects to `live`, sends objects like `PhoneMessage` and gets
 * `{"kind", "message"}`. In the chat only a person's newest phone stays connected.
 */
export class Live {
  private sockets = new Set<WebSocket>()
  private chats = new Map<string, WebSocket>()

  constructor(private hospital: Hospital) {}

  /** Sends to a person such as "0020_1003". Returns how many phones it reached. */
  chat(to: string, message: object) {
    const socket = this.chats.get(to)
    if (socket) send(socket, 'chat', message)
    return socket ? 1 : 0
  }

  connect(socket: WebSocket) {
    this.sockets.add(socket)
    let stopPushes = () => {}
    socket.on('message', data => {
      const { connect: token, since, call, name = '', args = [], register: id, tags } = parse(String(data))
      if (token) this.joinChat(socket, String(token), since)
      const user = call && [...this.chats].find(([, connected]) => connected === socket)?.[0]
      if (user) {
        const answer = { call, ...this.call(user, name, args) }
        void this.hospital.faults.waitBeforeAnswer(`chat.${name}`).then(() => send(socket, 'answer', answer))
      }
      if (!id) return
      stopPushes()
      stopPushes = this.hospital.pushes.connect(id, Array.isArray(tags) ? tags : [], push =>
        send(socket, 'push', push)
      )
      send(socket, 'registered')
    })
    // This happens when a message is too long or invalid.
    socket.on('error', () => socket.terminate())
    socket.on('close', () => {
      this.sockets.delete(socket)
      stopPushes()
      for (const [user, connected] of this.chats) if (connected === socket) this.chats.delete(user)
    })
  }

  private joinChat(socket: WebSocket, token: string, since?: number) {
    const user = this.hospital.tokens.ownerOf(token)
    if (!user) return send(socket, 'status', 'TOKEN_INCORRECT')
    const previous = this.chats.get(user)
    this.chats.set(user, socket)
    send(socket, 'status', 'CONNECTED')
    if (since)
      for (const message of messagesSince(this.institutionOf(user), user, since)) this.chat(user, message)
    else send(socket, 'position', this.hospital.clock.now().getTime() - 1)
    if (!previous || previous === socket) return
    send(previous, 'status', 'KICKED')
    previous.close()
  }

  private institutionOf(user: string) {
    return this.hospital.world.institution(user.split('_')[0])
  }

  /** Answers a person's call to the chat service. In tests, the call "send" is the action "chat.send". */
  call(user: string, name: string, args: unknown[]): ChatAnswer<any> {
    const { clock, calls, faults } = this.hospital
    const institution = this.institutionOf(user)
    talkOf(institution).chat.deliver = (to, message) => this.chat(to, message)
    const functions: Record<string, (...args: any[]) => unknown> = chatCalls(institution, user, clock.now())
    try {
      calls.push({ action: `chat.${name}`, params: args })
      if (faults.next(`chat.${name}`) || !Object.hasOwn(functions, name)) return { code: -1 }
      return { result: functions[name](...args) }
    } catch (error) {
      return { code: error instanceof Refusal ? error.code : -1 }
    }
  }

  isOnline(user: string) {
    return this.chats.has(user)
  }

  cut(user: string) {
    this.chats.get(user)?.terminate()
    this.chats.delete(user)
  }

  close() {
    for (const socket of this.sockets) socket.close()
  }
}

const send = (socket: WebSocket, kind: string, message?: unknown) =>
  socket.send(JSON.stringify({ kind, message }))

function parse(text: string): PhoneMessage {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}
