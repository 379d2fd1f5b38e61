import { Line } from './line'

export type ConnectionStatus =
  | 'CONNECTED'
  | 'CONNECTING'
  | 'DISCONNECTED'
  | 'KICKED'
  | 'NETWORK_UNAVAILABLE'
  | 'SERVER_INVALID'
  | 'TOKEN_INCORRECT'

export interface ChatMessage {
  messageId: number
  /** "RC:TxtMsg", "RC:ImgMsg", "RC:VcMsg", "RC:ImgTextMsg" or "RC:DizNtf". */
  objectName: string
  content: any
  extra: string
  messageDirection: 'SEND' | 'RECEIVE'
  senderUserId: string
  targetId: string
  sentTime: number
}

let address = ''
let token = ''
let status: ConnectionStatus = 'DISCONNECTED'
let receive = (_message: ChatMessage) => {}
let watchStatus = (_status: ConnectionStatus) => {}

function change(next: ConnectionStatus) {
  if (next === status) return
  status = next
  watchStatus(next)
}

const line = new Line({
  dialling: () => change('CONNECTING'),
  opened: () => line.send({ connect: token }),
  heard({ kind, message }) {
    if (kind === 'chat') receive(message)
    if (kind !== 'status') return
    // Nobody answers a token that is unknown or in use elsewhere.
    if (message !== 'CONNECTED') line.close()
    change(message)
  },
  lost: () => change(navigator.onLine ? 'SERVER_INVALID' : 'NETWORK_UNAVAILABLE')
})

/** The app's one connection to the chat service; every page shares it. */
export const chat = {
  /** Where the service answers. */
  init(service: string): { status: 'success' } | { status: 'error'; code: number } {
    address = service
    return 'WebSocket' in globalThis ? { status: 'success' } : { status: 'error', code: -1 }
  },
  /** A new listener takes the place of the old one. */
  setOnReceiveMessageListener(listener: typeof receive) {
    receive = listener
  },
  setConnectionStatusListener(listener: typeof watchStatus) {
    watchStatus = listener
  },
  getConnectionStatus: () => status,
  connect(userToken: string) {
    token = userToken
    line.close()
    line.open(address)
  },
  /** Ends the connection; nothing more is received. */
  logout() {
    line.close()
    change('DISCONNECTED')
  }
}
