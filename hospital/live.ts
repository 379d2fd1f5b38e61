import type { WebSocket } from 'ws'

/** What the hospital sends by itself, by kind. Each message goes to one receiver (an alias or a user id). */
export interface LiveMessages {
  push: { title: string; text: string; extra?: Record<string, unknown> }
  chat: Record<string, unknown>
}
export type LiveKind = keyof LiveMessages
type Listener = (message: unknown) => void

/**
 * Messages from the hospital to open apps. An app connects to `live`, sends `{"listen": ["push", receiver]}` for
 * each line it wants and gets `{"kind", "to", "message"}`. `{"connect": token}` signs it in to the chat; a person's
 * newest phone takes the line from the one before.
 */
export class Live {
  private listeners = new Map<string, Set<Listener>>()
  private sockets = new Set<WebSocket>()
  private phones = new Map<string, WebSocket>()

  /** Answers how many listeners the message reached. */
  send<K extends LiveKind>(kind: K, to: string, message: LiveMessages[K]) {
    const reached = this.listeners.get(line(kind, to)) ?? new Set()
    for (const listener of reached) listener(message)
    return reached.size
  }

  listen<K extends LiveKind>(kind: K, to: string, listener: (message: LiveMessages[K]) => void) {
    const key = line(kind, to)
    const listeners = this.listeners.get(key) ?? new Set()
    this.listeners.set(key, listeners.add(listener as Listener))
    return () => void listeners.delete(listener as Listener)
  }

  connect(socket: WebSocket, ownerOf: (token: string) => string | undefined) {
    const stops = new Map<string, () => void>()
    this.sockets.add(socket)
    const listen = (kind: LiveKind, to: string) => {
      if (stops.has(line(kind, to))) return
      const forward = (message: unknown) => socket.send(JSON.stringify({ kind, to, message }))
      stops.set(line(kind, to), this.listen(kind, to, forward))
    }
    socket.on('message', data => {
      const { listen: wanted, connect: token } = read(String(data))
      if (token) {
        const user = ownerOf(token)
        if (user) this.takeLine(user, socket)
        if (user) listen('chat', user)
        tellStatus(socket, user ? 'CONNECTED' : 'TOKEN_INCORRECT')
      } else if (wanted?.[0] === 'push') listen('push', String(wanted[1]))
    })
    socket.on('close', () => {
      this.sockets.delete(socket)
      for (const stop of stops.values()) stop()
    })
  }

  private takeLine(user: string, socket: WebSocket) {
    const before = this.phones.get(user)
    this.phones.set(user, socket)
    if (!before || before === socket) return
    tellStatus(before, 'KICKED')
    before.close()
  }

  close() {
    for (const socket of this.sockets) socket.close()
  }
}

const line = (kind: LiveKind, to: string) => `${kind} ${to}`

const tellStatus = (socket: WebSocket, message: string) =>
  socket.send(JSON.stringify({ kind: 'status', message }))

function read(text: string): { listen?: [string, string]; connect?: string } {
  try {
    return JSON.parse(text) ?? {}
  } catch {
    return {}
  }
}
