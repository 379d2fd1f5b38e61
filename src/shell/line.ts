import { onEvent } from './events'

interface Events {
  /** The line stands, the first time or again after a break. */
  opened(): void
  heard(message: any): void
  dialling?(): void
  lost?(): void
}

/** A connection for live messages, taken up again for as long as it is wanted. */
export class Line {
  private address = ''
  private socket: WebSocket | undefined
  private retry: ReturnType<typeof setTimeout> | undefined

  constructor(private readonly events: Events) {
    onEvent('online', () => this.address && !this.socket && this.dial())
  }

  /** A line that stands is left alone. */
  open(service: string) {
    const address = new URL(service, location.href).href.replace(/^http/, 'ws')
    if (address === this.address) return
    this.close()
    this.address = address
    this.dial()
  }

  /** Says nothing while the line is down. */
  send(message: unknown) {
    if (this.socket?.readyState === WebSocket.OPEN) this.socket.send(JSON.stringify(message))
  }

  close() {
    clearTimeout(this.retry)
    const { socket } = this
    this.address = ''
    this.socket = undefined
    socket?.close()
  }

  private dial() {
    clearTimeout(this.retry)
    this.events.dialling?.()
    const socket = (this.socket = new WebSocket(this.address))
    const isCurrent = () => socket === this.socket
    socket.onopen = () => isCurrent() && this.events.opened()
    socket.onmessage = ({ data }) => isCurrent() && this.events.heard(JSON.parse(data))
    socket.onclose = () => {
      if (!isCurrent()) return
      this.socket = undefined
      this.events.lost?.()
      this.retry = setTimeout(() => this.dial(), 5000)
    }
  }
}
