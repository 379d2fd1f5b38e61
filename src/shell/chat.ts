import { ref, watch } from 'vue'
import type { ChatAnswer, ChatMessage, ConnectionStatus, Conversation, Discussion, Target } from './chatTypes'
import { files } from './files'
import { requestWithRetry } from './http'
import { ReconnectingSocket } from './reconnectingSocket'
import { currentTurn, resumeTurn, resumeTurnInFront } from './turn'

// The protocol of the chat service, which only this file knows.

const NOT_SENT = 30001
/** The call was sent, but nobody knows whether it has succeeded. */
const UNANSWERED = 30003
const NOT_UPLOADED = 34011
/** Time for a broken connection to come back, and for an answer to arrive. */
const TIMEOUT = 15_000

let address = ''
let token = ''
const status = ref<ConnectionStatus>('DISCONNECTED')
/** When the connection broke; 0 while it is open. */
let brokenAt = 0
/** Id up to which all messages have been received. After a break the service sends the later ones. */
let lastReceived: number | undefined
let receive = (_message: ChatMessage) => {}
let watchStatus = (_status: ConnectionStatus) => {}

/** Calls without an answer yet, by their number. They are sent once the connection is open. */
const pendingCalls = new Map<number, { order: object; settle: (answer: ChatAnswer<any>) => void }>()
let lastCall = 0

const unansweredCode = () => (status.value === 'CONNECTED' ? UNANSWERED : NOT_SENT)

function change(next: ConnectionStatus) {
  if (next === status.value) return
  const code = unansweredCode()
  status.value = next
  brokenAt = next === 'CONNECTED' ? 0 : brokenAt || Date.now()
  for (const { order, settle } of pendingCalls.values()) {
    if (next === 'CONNECTED') socket.send(order)
    else if (next !== 'CONNECTING') settle({ code })
  }
  watchStatus(next)
}

type Received =
  | { kind: 'status'; message: ConnectionStatus }
  | { kind: 'position'; message: number }
  | { kind: 'chat'; message: ChatMessage }
  | { kind: 'answer'; message: ChatAnswer<unknown> & { call: number } }

const socket: ReconnectingSocket<Received> = new ReconnectingSocket({
  connecting: () => change('CONNECTING'),
  opened: () => socket.send({ connect: token, since: lastReceived }),
  heartbeat: () => status.value === 'CONNECTED' && void call('unread'),
  received({ kind, message }) {
    if (kind === 'answer') pendingCalls.get(message.call)?.settle(message)
    if (kind === 'position') lastReceived = message
    if (kind === 'chat') {
      lastReceived = message.messageId
      receive(message)
    }
    if (kind !== 'status') return
    // The service answers no calls for a token that is unknown or in use elsewhere.
    if (message !== 'CONNECTED') socket.close()
    change(message)
  },
  disconnected: () => change(navigator.onLine ? 'SERVER_INVALID' : 'NETWORK_UNAVAILABLE')
})

function ask<T = void>(name: string, ...args: unknown[]): Promise<ChatAnswer<T>> {
  if (status.value !== 'CONNECTED' && status.value !== 'CONNECTING')
    return Promise.resolve({ code: NOT_SENT })
  const order = { call: ++lastCall, name, args }
  return new Promise(resolve => {
    const timer = setTimeout(() => {
      settle({ code: unansweredCode() })
      if (status.value === 'CONNECTED') socket.reconnect()
    }, TIMEOUT)
    function settle(answer: ChatAnswer<T>) {
      clearTimeout(timer)
      pendingCalls.delete(order.call)
      resolve(answer)
    }
    pendingCalls.set(order.call, { order, settle })
    if (status.value === 'CONNECTED') socket.send(order)
  })
}

const reads = ['history', 'conversations', 'unread', 'notification', 'discussion']

/** `ask` for pages: keeps the turn (see `turn.ts`), as a request does. */
async function call<T = void>(name: string, ...args: unknown[]): Promise<ChatAnswer<T>> {
  const turn = currentTurn()
  const answer = await ask<T>(name, ...args)
  await (reads.includes(name) ? resumeTurnInFront : resumeTurn)(turn)
  return answer
}

/** Uploads a local file. Resolves to the address where others can fetch it, '' when that has failed. */
async function upload(file: string): Promise<string> {
  const service = new URL('outside/chat', new URL(address, location.href)).href.replace(/^ws/, 'http')
  const answer = await requestWithRetry({ url: service, headers: { authorization: token }, files: { file } })
  const url = answer.ok ? answer.text.trim() : ''
  // A gateway may answer with a page or a text of its own.
  return /^[^<{"]\S*$/.test(url) && url.includes('/') ? url : ''
}

/** Waits for a connection that has just broken, and resolves to whether it came back in time. */
const waitForReconnect = () =>
  new Promise<boolean>(resolve => {
    const end = (isBack: boolean) => {
      clearTimeout(timer)
      stopWatching()
      resolve(isBack)
    }
    const timer = setTimeout(() => end(false), brokenAt + TIMEOUT - Date.now())
    const stopWatching = watch(status, next => {
      if (next === 'CONNECTED') end(true)
      else if (!isBroken()) end(false)
    })
  })
const isBroken = () => ['CONNECTING', 'NETWORK_UNAVAILABLE', 'SERVER_INVALID'].includes(status.value)

async function deliver({ conversationType, targetId, messageUId, objectName, content }: ChatMessage) {
  const sent = { ...content }
  const sender = token
  for (const field of ['imageUrl', 'voicePath'] as const) {
    const path = content[field]
    if (!path || !files.fromLocalPath(path)) continue
    sent[field] = await upload(path)
    if (!sent[field] || sender !== token) return { code: NOT_UPLOADED }
  }
  return ask<ChatMessage>('send', { conversationType, targetId }, { messageUId, objectName, content: sent })
}

async function send(message: ChatMessage) {
  const sender = token
  const answer = await deliver(message)
  if (answer.result || !isBroken() || !(await waitForReconnect()) || sender !== token) return answer
  return deliver(message)
}

/** Whether a failed call may have succeeded: it was sent, but no answer has come. */
export const mayHaveCounted = ({ code }: ChatAnswer<unknown>) => code === UNANSWERED

/** The app's one connection to the chat service; every page shares it. */
export const chat = {
  init(service: string): { status: 'success' } | { status: 'error'; code: number } {
    address = service
    return 'WebSocket' in globalThis ? { status: 'success' } : { status: 'error', code: -1 }
  },
  setOnReceiveMessageListener(listener: typeof receive) {
    receive = listener
  },
  setConnectionStatusListener(listener: typeof watchStatus) {
    watchStatus = listener
  },
  /** Reactive: a page that shows the status follows it. */
  getConnectionStatus: () => status.value,
  connect(userToken: string) {
    if (userToken !== token) change('DISCONNECTED')
    else if (status.value === 'CONNECTED') return
    token = userToken
    socket.close()
    socket.open(address)
  },
  logout() {
    lastReceived = undefined
    socket.close()
    change('DISCONNECTED')
  },

  /** Resolves to the message as the service stores it. A message that is sent again still arrives only once. */
  send: send as (message: ChatMessage) => Promise<ChatAnswer<ChatMessage>>,
  /** The messages before the one with the id `before`, or for -1 the latest; the newest first. */
  getHistoryMessages: (target: Target, before: number, count: number) =>
    call<ChatMessage[]>('history', target, before, count),

  getConversationList: () => call<Conversation[]>('conversations'),
  getTotalUnreadCount: () => call<number>('unread'),
  clearMessagesUnreadStatus: (target: Target) => call('read', target),
  /** Removes a conversation from the list until its next message. */
  removeConversation: (target: Target) => call('remove', target),
  setConversationToTop: (target: Target, isTop: boolean) => call('pin', target, isTop),
  /** 0 for a silent conversation. */
  getConversationNotificationStatus: (target: Target) => call<0 | 1>('notification', target),
  setConversationNotificationStatus: (target: Target, wish: 'DO_NOT_DISTURB' | 'NOTIFY') =>
    call('silence', target, wish === 'DO_NOT_DISTURB'),

  getDiscussion: (id: string) => call<Discussion>('discussion', id),
  /** The user becomes a member too. */
  createDiscussion: (name: string, members: string[]) =>
    call<{ discussionId: string }>('create', name, members),
  addMemberToDiscussion: (id: string, members: string[]) => call('add', id, members),
  setDiscussionName: (id: string, name: string) => call('rename', id, name),
  quitDiscussion: (id: string) => call('quit', id)
}
