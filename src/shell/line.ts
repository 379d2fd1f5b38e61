import { onEvent } from './events'
import { parseJson } from './json'

/** Below the minute after which web servers commonly close a quiet line. */
const PULSE = 30_000
/** How long the line may take to stand. An attempt from within a lift would hang for minutes after it. */
const PATIENCE = 20_000

interface Events<Message> {
  /** The line stands, the first time or again after a break. */
  opened(): void
  heard(message: Message): void
  /** Time to say something: a line that has died without a word shows it only then. */
  pulse(): void
  dialling?(): void
  lost?(): void
}

/** A connection for live messages, taken up again for as long as it is wanted. */
export class Line<Message> {
  private address = ''
  private socket: WebSocket | undefined
  private retry: ReturnType<typeof setTimeout> | undefined
  private pulse: ReturnType<typeof setInterval> | undefined

  constructor(private readonly events: Events<Message>) {
    for (const event of ['online', 'resume'])
      onEvent(event, () => this.address && (this.socket ? events.pulse() : this.dial()))
  }

  /** A line that stands is left alone. */
  open(service: string) {
    const address = new URL(service, location.href).href.replace(/^http/, 'ws')
    if (address === this.address) return
    this.close()
    this.address = address
    this.pulse = setInterval(() => this.events.pulse(), PULSE)
    this.dial()
  }

  /** Says nothing while the line is down, and answers whether it has. */
  send(message: unknown): boolean {
    if (this.socket?.readyState !== WebSocket.OPEN) return false
    this.socket.send(JSON.stringify(message))
    return true
  }

  /** A line may die without a word, as when the phone leaves the ward's network. Only its silence tells. */
  redial() {
    const { address } = this
    this.close()
    this.events.lost?.()
    this.open(address)
  }

  close() {
    clearTimeout(this.retry)
    clearInterval(this.pulse)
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
    setTimeout(() => socket.readyState === WebSocket.CONNECTING && socket.close(), PATIENCE)
    socket.onopen = () => isCurrent() && this.events.opened()
    socket.onmessage = ({ data }) => isCurrent() && this.events.heard(parseJson(data))
    socket.onclose = () => {
      if (!isCurrent()) return
      this.socket = undefined
      this.events.lost?.()
      this.retry = setTimeout(() => this.dial(), 5000)
    }
  }
}
