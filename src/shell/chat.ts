import { onEvent } from './events'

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
let socket: WebSocket | undefined
let status: ConnectionStatus = 'DISCONNECTED'
let receive = (_message: ChatMessage) => {}
let watchStatus = (_status: ConnectionStatus) => {}
let retry: ReturnType<typeof setTimeout> | undefined

function change(next: ConnectionStatus) {
  if (next === status) return
  status = next
  watchStatus(next)
}

/** A lost line is taken up again for as long as the user is signed in and the service knows the token. */
const isFinal = () => !token || ['KICKED', 'TOKEN_INCORRECT'].includes(status)

function dial() {
  clearTimeout(retry)
  change('CONNECTING')
  const line = (socket = new WebSocket(address))
  line.onopen = () => line.send(JSON.stringify({ connect: token }))
  line.onmessage = ({ data }) => {
    const { kind, message } = JSON.parse(data)
    if (line !== socket) return
    if (kind === 'status') change(message)
    else if (kind === 'chat') receive(message)
  }
  line.onclose = () => {
    if (line !== socket) return
    socket = undefined
    if (isFinal()) return
    change(navigator.onLine ? 'SERVER_INVALID' : 'NETWORK_UNAVAILABLE')
    retry = setTimeout(dial, 5000)
  }
}

onEvent('online', () => !socket && !isFinal() && dial())

/** The app's one connection to the chat service; every page shares it. */
export const chat = {
  /** Where the service answers. */
  init(service: string): { status: 'success' } | { status: 'error'; code: number } {
    address = new URL(service, location.href).href.replace(/^http/, 'ws')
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
    if (socket) chat.logout()
    token = userToken
    dial()
  },
  /** Ends the connection; nothing more is received. */
  logout() {
    clearTimeout(retry)
    token = ''
    const line = socket
    socket = undefined
    line?.close()
    change('DISCONNECTED')
  }
}
