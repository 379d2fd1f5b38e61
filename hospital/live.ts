import type { WebSocket } from 'ws'
import type { ChatAnswer } from '../src/shell/chatTypes'
import type { Hospital } from './hospital'
import { Refusal } from './service'
import { createChatCalls, messagesSince } from './world/chat/calls'
import { chatStateOf } from './world/chat/chatState'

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
export class PhoneConnections {
  private sockets = new Set<WebSocket>()
  private chatSockets = new Map<string, WebSocket>()

  constructor(private hospital: Hospital) {}

  /** Sends to a person such as "0020_1003". Returns how many phones it reached. */
  sendChatMessage(recipientId: string, message: object) {
    const socket = this.chatSockets.get(recipientId)
    if (socket) sendMessage(socket, 'chat', message)
    return socket ? 1 : 0
  }

  connect(socket: WebSocket) {
    this.sockets.add(socket)
    let stopPushes = () => {}
    socket.on('message', data => {
      const {
        connect: token,
        since: lastMessageId,
        call: callNumber,
        name: callName = '',
        args = [],
        register: registrationId,
        tags
      } = parseMessage(String(data))
      if (token) this.joinChat(socket, String(token), lastMessageId)
      const personId =
        callNumber && [...this.chatSockets].find(([, chatSocket]) => chatSocket === socket)?.[0]
      if (personId) {
        const answer = { call: callNumber, ...this.answerChatCall(personId, callName, args) }
        void this.hospital.faults
          .waitBeforeAnswer(`chat.${callName}`)
          .then(() => sendMessage(socket, 'answer', answer))
      }
      if (!registrationId) return
      stopPushes()
      stopPushes = this.hospital.pushes.connect(registrationId, Array.isArray(tags) ? tags : [], push =>
        sendMessage(socket, 'push', push)
      )
      sendMessage(socket, 'registered')
    })
    // This happens when a message is too long or invalid.
    socket.on('error', () => socket.terminate())
    socket.on('close', () => {
      this.sockets.delete(socket)
      stopPushes()
      for (const [personId, chatSocket] of this.chatSockets)
        if (chatSocket === socket) this.chatSockets.delete(personId)
    })
  }

  private joinChat(socket: WebSocket, token: string, lastMessageId?: number) {
    const personId = this.hospital.tokens.ownerIdOf(token)
    if (!personId) return sendMessage(socket, 'status', 'TOKEN_INCORRECT')
    const previousSocket = this.chatSockets.get(personId)
    this.chatSockets.set(personId, socket)
    sendMessage(socket, 'status', 'CONNECTED')
    if (lastMessageId)
      for (const message of messagesSince(this.institutionOf(personId), personId, lastMessageId))
        this.sendChatMessage(personId, message)
    else sendMessage(socket, 'position', this.hospital.clock.now().getTime() - 1)
    if (!previousSocket || previousSocket === socket) return
    sendMessage(previousSocket, 'status', 'KICKED')
    previousSocket.close()
  }

  private institutionOf(personId: string) {
    return this.hospital.world.institution(personId.split('_')[0])
  }

  /** Answers a person's call to the chat service. In tests, the call "send" is the action "chat.send". */
  answerChatCall(personId: string, callName: string, args: unknown[]): ChatAnswer<any> {
    const { clock, calls, faults } = this.hospital
    const institution = this.institutionOf(personId)
    chatStateOf(institution).chat.deliverToPhone = (recipientId, message) =>
      this.sendChatMessage(recipientId, message)
    const chatFunctions: Record<string, (...args: any[]) => unknown> = createChatCalls(
      institution,
      personId,
      clock.now()
    )
    try {
      calls.push({ action: `chat.${callName}`, params: args })
      if (faults.takeNextFault(`chat.${callName}`) || !Object.hasOwn(chatFunctions, callName))
        return { code: -1 }
      return { result: chatFunctions[callName](...args) }
    } catch (error) {
      return { code: error instanceof Refusal ? error.code : -1 }
    }
  }

  isOnline(personId: string) {
    return this.chatSockets.has(personId)
  }

  disconnectChat(personId: string) {
    this.chatSockets.get(personId)?.terminate()
    this.chatSockets.delete(personId)
  }

  close() {
    for (const socket of this.sockets) socket.close()
  }
}

const sendMessage = (socket: WebSocket, kind: string, message?: unknown) =>
  socket.send(JSON.stringify({ kind, message }))

function parseMessage(text: string): PhoneMessage {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}
