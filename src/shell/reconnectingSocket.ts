import { onEvent } from './events'
import { parseJson } from './json'

/** Shorter than the minute after which web servers commonly close an idle connection. */
const HEARTBEAT_TIME = 30_000
/** Time to connect. Otherwise an attempt that began in a lift, without a signal, would hang for minutes. */
const CONNECT_TIMEOUT = 20_000

interface Events<Message> {
  /** The connection is open, the first time or again after a break. */
  opened(): void
  received(message: Message): void
  /** Called regularly to send something, because a dead connection may show itself only then. */
  heartbeat(): void
  connecting?(): void
  disconnected?(): void
}

/** A WebSocket for live messages that connects again after each break, until it is closed. */
export class ReconnectingSocket<Message> {
  private address = ''
  private socket: WebSocket | undefined
  private retry: ReturnType<typeof setTimeout> | undefined
  private heartbeat: ReturnType<typeof setInterval> | undefined

  constructor(private readonly events: Events<Message>) {
    for (const event of ['online', 'resume'] as const)
      onEvent(event, () => this.address && (this.socket ? events.heartbeat() : this.connect()))
  }

  /** Does nothing when already open at this address. */
  open(service: string) {
    const address = new URL(service, location.href).href.replace(/^http/, 'ws')
    if (address === this.address) return
    this.close()
    this.address = address
    this.heartbeat = setInterval(() => this.events.heartbeat(), HEARTBEAT_TIME)
    this.connect()
  }

  /** Returns whether the message was sent; it is dropped while there is no connection. */
  send(message: unknown): boolean {
    if (this.socket?.readyState !== WebSocket.OPEN) return false
    this.socket.send(JSON.stringify(message))
    return true
  }

  /** For a connection that has died without an event, as when the phone leaves the ward's network. */
  reconnect() {
    const { address } = this
    this.close()
    this.events.disconnected?.()
    this.open(address)
  }

  close() {
    clearTimeout(this.retry)
    clearInterval(this.heartbeat)
    const { socket } = this
    this.address = ''
    this.socket = undefined
    socket?.close()
  }

  private connect() {
    clearTimeout(this.retry)
    this.events.connecting?.()
    const socket = (this.socket = new WebSocket(this.address))
    const isCurrent = () => socket === this.socket
    setTimeout(() => socket.readyState === WebSocket.CONNECTING && socket.close(), CONNECT_TIMEOUT)
    socket.onopen = () => isCurrent() && this.events.opened()
    socket.onmessage = ({ data }) => isCurrent() && this.events.received(parseJson(data))
    socket.onclose = () => {
      if (!isCurrent()) return
      this.socket = undefined
      this.events.disconnected?.()
      this.retry = setTimeout(() => this.connect(), 5000)
    }
  }
}
