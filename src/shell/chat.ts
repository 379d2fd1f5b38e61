import { ref, watch } from 'vue'
import type { ChatAnswer, ChatMessage, ConnectionStatus, Conversation, Discussion, Target } from './chatTypes'
import { files } from './files'
import { requestAgain } from './http'
import { Line } from './line'
import { currentTurn, takeRead, takeTurn } from './turn'

// All that the app knows of the chat service's wire. Another service needs another file like this one.

/** What was asked has not gone out. */
const NO_LINE = 30001
/** It has, and nobody knows what became of it. */
const UNANSWERED = 30003
const NOT_UPLOADED = 34011
/** How long a broken line may take to come back, and an answer to arrive. */
const PATIENCE = 15_000

let address = ''
let token = ''
const status = ref<ConnectionStatus>('DISCONNECTED')
/** When the line broke; 0 while it stands. */
let brokenAt = 0
/** How far messages have been heard: after a break the service repeats what came later. */
let heardUntil: number | undefined
let receive = (_message: ChatMessage) => {}
let watchStatus = (_status: ConnectionStatus) => {}

/** Calls without an answer yet, by their number. While the line is being made they are not even sent. */
const open = new Map<number, { order: object; settle: (answer: ChatAnswer<any>) => void }>()
let lastCall = 0

const unansweredCode = () => (status.value === 'CONNECTED' ? UNANSWERED : NO_LINE)

function change(next: ConnectionStatus) {
  if (next === status.value) return
  const code = unansweredCode()
  status.value = next
  brokenAt = next === 'CONNECTED' ? 0 : brokenAt || Date.now()
  for (const { order, settle } of open.values()) {
    if (next === 'CONNECTED') line.send(order)
    else if (next !== 'CONNECTING') settle({ code })
  }
  watchStatus(next)
}

type Heard =
  | { kind: 'status'; message: ConnectionStatus }
  | { kind: 'position'; message: number }
  | { kind: 'chat'; message: ChatMessage }
  | { kind: 'answer'; message: ChatAnswer<unknown> & { call: number } }

const line: Line<Heard> = new Line({
  dialling: () => change('CONNECTING'),
  opened: () => line.send({ connect: token, since: heardUntil }),
  pulse: () => status.value === 'CONNECTED' && void call('unread'),
  heard({ kind, message }) {
    if (kind === 'answer') open.get(message.call)?.settle(message)
    if (kind === 'position') heardUntil = message
    if (kind === 'chat') {
      heardUntil = message.messageId
      receive(message)
    }
    if (kind !== 'status') return
    // Nobody answers a token that is unknown or in use elsewhere.
    if (message !== 'CONNECTED') line.close()
    change(message)
  },
  lost: () => change(navigator.onLine ? 'SERVER_INVALID' : 'NETWORK_UNAVAILABLE')
})

function ask<T = void>(name: string, ...args: unknown[]): Promise<ChatAnswer<T>> {
  if (status.value !== 'CONNECTED' && status.value !== 'CONNECTING') return Promise.resolve({ code: NO_LINE })
  const order = { call: ++lastCall, name, args }
  return new Promise(resolve => {
    const timer = setTimeout(() => {
      settle({ code: unansweredCode() })
      if (status.value === 'CONNECTED') line.redial()
    }, PATIENCE)
    function settle(answer: ChatAnswer<T>) {
      clearTimeout(timer)
      open.delete(order.call)
      resolve(answer)
    }
    open.set(order.call, { order, settle })
    if (status.value === 'CONNECTED') line.send(order)
  })
}

const reads = ['history', 'conversations', 'unread', 'notification', 'discussion']

/** For a page: what follows the answer belongs to the tap that has asked, as it does after a request. */
async function call<T = void>(name: string, ...args: unknown[]): Promise<ChatAnswer<T>> {
  const turn = currentTurn()
  const answer = await ask<T>(name, ...args)
  await (reads.includes(name) ? takeRead : takeTurn)(turn)
  return answer
}

/** The address under which others can fetch a local file; '' when it could not be uploaded. */
async function upload(file: string): Promise<string> {
  const service = new URL('outside/chat', new URL(address, location.href)).href.replace(/^ws/, 'http')
  const answer = await requestAgain({ url: service, headers: { authorization: token }, files: { file } })
  const url = answer.ok ? answer.text.trim() : ''
  // A gateway may answer with a page or a text of its own.
  return /^[^<{"]\S*$/.test(url) && url.includes('/') ? url : ''
}

/** Whether a line that has just broken stands again soon. */
const comesBack = () =>
  new Promise<boolean>(resolve => {
    const end = (stands: boolean) => {
      clearTimeout(timer)
      stopWatching()
      resolve(stands)
    }
    const timer = setTimeout(() => end(false), brokenAt + PATIENCE - Date.now())
    const stopWatching = watch(status, now => {
      if (now === 'CONNECTED') end(true)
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
  if (answer.result || !isBroken() || !(await comesBack()) || sender !== token) return answer
  return deliver(message)
}

/** Whether a call that has failed may have counted. */
export const mayHaveCounted = ({ code }: ChatAnswer<unknown>) => code === UNANSWERED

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
  /** Pages that show it follow it. */
  getConnectionStatus: () => status.value,
  connect(userToken: string) {
    if (userToken !== token) change('DISCONNECTED')
    else if (status.value === 'CONNECTED') return
    token = userToken
    line.close()
    line.open(address)
  },
  /** Ends the connection; nothing more is received. */
  logout() {
    heardUntil = undefined
    line.close()
    change('DISCONNECTED')
  },

  /** Answers the message as the service keeps it. One that is sent again arrives once. */
  send: send as (message: ChatMessage) => Promise<ChatAnswer<ChatMessage>>,
  /** The messages before the one with that id, or for -1 the latest; the newest first. */
  getHistoryMessages: (target: Target, before: number, count: number) =>
    call<ChatMessage[]>('history', target, before, count),

  getConversationList: () => call<Conversation[]>('conversations'),
  getTotalUnreadCount: () => call<number>('unread'),
  clearMessagesUnreadStatus: (target: Target) => call('read', target),
  /** Takes it off the list until its next message. */
  removeConversation: (target: Target) => call('remove', target),
  setConversationToTop: (target: Target, isTop: boolean) => call('pin', target, isTop),
  /** 0: silent. */
  getConversationNotificationStatus: (target: Target) => call<0 | 1>('notification', target),
  setConversationNotificationStatus: (target: Target, wish: 'DO_NOT_DISTURB' | 'NOTIFY') =>
    call('silence', target, wish === 'DO_NOT_DISTURB'),

  getDiscussion: (id: string) => call<Discussion>('discussion', id),
  /** The user is a member without being named. */
  createDiscussion: (name: string, members: string[]) =>
    call<{ discussionId: string }>('create', name, members),
  addMemberToDiscussion: (id: string, members: string[]) => call('add', id, members),
  setDiscussionName: (id: string, name: string) => call('rename', id, name),
  quitDiscussion: (id: string) => call('quit', id)
}
