import type { WebSocket } from 'ws'
import type { Pushes } from './pushes'
import type { Tokens } from './tokens'

interface Order {
  /** Signs in to the chat. */
  connect?: string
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

  constructor(
    private tokens: Tokens,
    private pushes: Pushes
  ) {}

  /** To a person such as "0020_1003"; answers how many phones it reached. */
  chat(to: string, message: Record<string, unknown>) {
    const socket = this.chats.get(to)
    if (socket) tell(socket, 'chat', message)
    return socket ? 1 : 0
  }

  connect(socket: WebSocket) {
    this.sockets.add(socket)
    let leave = () => {}
    socket.on('message', data => {
      const { connect: token, register: id, tags } = read(String(data))
      if (token) this.joinChat(socket, String(token))
      if (!id) return
      leave()
      leave = this.pushes.connect(id, Array.isArray(tags) ? tags : [], push => tell(socket, 'push', push))
    })
    // A message too long or a frame that is none.
    socket.on('error', () => socket.terminate())
    socket.on('close', () => {
      this.sockets.delete(socket)
      leave()
      for (const [user, own] of this.chats) if (own === socket) this.chats.delete(user)
    })
  }

  private joinChat(socket: WebSocket, token: string) {
    const user = this.tokens.ownerOf(token)
    if (!user) return tell(socket, 'status', 'TOKEN_INCORRECT')
    const before = this.chats.get(user)
    this.chats.set(user, socket)
    tell(socket, 'status', 'CONNECTED')
    if (!before || before === socket) return
    tell(before, 'status', 'KICKED')
    before.close()
  }

  close() {
    for (const socket of this.sockets) socket.close()
  }
}

const tell = (socket: WebSocket, kind: string, message: unknown) =>
  socket.send(JSON.stringify({ kind, message }))

function read(text: string): Order {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}
