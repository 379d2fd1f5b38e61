import { onEvent } from './events'
import { parseJson } from './json'

/** Shorter than the minute after which web servers commonly close an idle connection. */
const HEARTBEAT_INTERVAL = 30_000
/** Time to connect. Otherwise an attempt that began in a lift, without a signal, would hang for minutes. */
const CONNECT_TIMEOUT = 20_000

interface SocketHandlers<Message> {
  /** The connection is open, the first time or again after a break. */
  onOpen(): void
  onMessage(message: Message): void
  /** Called regularly to send something, because a dead connection may show itself only then. */
  onHeartbeat(): void
  onConnecting?(): void
  onDisconnect?(): void
}

/** A WebSocket for live messages that connects again after each break, until it is closed. */
export class ReconnectingSocket<Message> {
  private address = ''
  private socket: WebSocket | undefined
  private retryTimer: ReturnType<typeof setTimeout> | undefined
  private heartbeatTimer: ReturnType<typeof setInterval> | undefined

  constructor(private readonly handlers: SocketHandlers<Message>) {
    for (const eventName of ['online', 'resume'] as const)
      onEvent(eventName, () => this.address && (this.socket ? handlers.onHeartbeat() : this.connect()))
  }

  /** Does nothing when already open at this address. */
  open(serviceAddress: string) {
    const address = new URL(serviceAddress, location.href).href.replace(/^http/, 'ws')
    if (address === this.address) return
    this.close()
    this.address = address
    this.heartbeatTimer = setInterval(() => this.handlers.onHeartbeat(), HEARTBEAT_INTERVAL)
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
    this.handlers.onDisconnect?.()
    this.open(address)
  }

  close() {
    clearTimeout(this.retryTimer)
    clearInterval(this.heartbeatTimer)
    const { socket } = this
    this.address = ''
    this.socket = undefined
    socket?.close()
  }

  private connect() {
    clearTimeout(this.retryTimer)
    this.handlers.onConnecting?.()
    const socket = (this.socket = new WebSocket(this.address))
    const isCurrentSocket = () => socket === this.socket
    setTimeout(() => socket.readyState === WebSocket.CONNECTING && socket.close(), CONNECT_TIMEOUT)
    socket.onopen = () => isCurrentSocket() && this.handlers.onOpen()
    socket.onmessage = ({ data }) => isCurrentSocket() && this.handlers.onMessage(parseJson(data))
    socket.onclose = () => {
      if (!isCurrentSocket()) return
      this.socket = undefined
      this.handlers.onDisconnect?.()
      this.retryTimer = setTimeout(() => this.connect(), 5000)
    }
  }
}
