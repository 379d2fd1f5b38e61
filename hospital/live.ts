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
 * each line it wants and gets `{"kind", "to", "message"}`.
 */
export class Live {
  private listeners = new Map<string, Set<Listener>>()
  private sockets = new Set<WebSocket>()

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

  connect(socket: WebSocket) {
    const stops = new Map<string, () => void>()
    this.sockets.add(socket)
    socket.on('message', data => {
      const [kind, to] = readListen(String(data)) ?? []
      if (!kind || !to || stops.has(line(kind, to))) return
      const forward = (message: unknown) => socket.send(JSON.stringify({ kind, to, message }))
      stops.set(line(kind, to), this.listen(kind, to, forward))
    })
    socket.on('close', () => {
      this.sockets.delete(socket)
      for (const stop of stops.values()) stop()
    })
  }

  close() {
    for (const socket of this.sockets) socket.close()
  }
}

const line = (kind: LiveKind, to: string) => `${kind} ${to}`

function readListen(text: string): [LiveKind, string] | undefined {
  try {
    const { listen } = JSON.parse(text)
    return [listen[0], String(listen[1])]
  } catch {
    return undefined
  }
}
