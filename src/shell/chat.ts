import { ref, watch } from 'vue'
import type {
  ChatAnswer,
  ChatMessage,
  ConnectionStatus,
  Conversation,
  Discussion,
  ChatTarget
} from './chatTypes'
import { files } from './files'
import { requestWithRetry } from './http'
import { ReconnectingSocket } from './reconnectingSocket'
import { currentContext, resumeContext, resumeInFront } from './tapContext'

// The protocol of the chat service, which only this file knows.

const NOT_SENT_CODE = 30001
/** The call was sent, but nobody knows whether it has succeeded. */
const UNANSWERED_CODE = 30003
const NOT_UPLOADED_CODE = 34011
/** Time for a broken connection to come back, and for an answer to arrive. */
const ANSWER_TIMEOUT = 15_000

let serviceAddress = ''
let token = ''
const connectionStatus = ref<ConnectionStatus>('DISCONNECTED')
/** When the connection broke; 0 while it is open. */
let disconnectedAt = 0
/** Id up to which all messages have been received. After a break the service sends the later ones. */
let lastReceivedId: number | undefined
let onChatMessage = (_message: ChatMessage) => {}
let onStatusChange = (_status: ConnectionStatus) => {}

/** Calls without an answer yet, by their number. They are sent once the connection is open. */
const pendingCalls = new Map<number, { request: object; finishCall: (answer: ChatAnswer<any>) => void }>()
let lastCallNumber = 0

const codeOfUnansweredCall = () => (connectionStatus.value === 'CONNECTED' ? UNANSWERED_CODE : NOT_SENT_CODE)

function changeStatus(newStatus: ConnectionStatus) {
  if (newStatus === connectionStatus.value) return
  const code = codeOfUnansweredCall()
  connectionStatus.value = newStatus
  disconnectedAt = newStatus === 'CONNECTED' ? 0 : disconnectedAt || Date.now()
  for (const { request, finishCall } of pendingCalls.values()) {
    if (newStatus === 'CONNECTED') socket.send(request)
    else if (newStatus !== 'CONNECTING') finishCall({ code })
  }
  onStatusChange(newStatus)
}

type ChatServiceMessage =
  | { kind: 'status'; message: ConnectionStatus }
  | { kind: 'position'; message: number }
  | { kind: 'chat'; message: ChatMessage }
  | { kind: 'answer'; message: ChatAnswer<unknown> & { call: number } }

const socket: ReconnectingSocket<ChatServiceMessage> = new ReconnectingSocket({
  onConnecting: () => changeStatus('CONNECTING'),
  onOpen: () => socket.send({ connect: token, since: lastReceivedId }),
  onHeartbeat: () => connectionStatus.value === 'CONNECTED' && void callInContext('unread'),
  onMessage({ kind, message }) {
    if (kind === 'answer') pendingCalls.get(message.call)?.finishCall(message)
    if (kind === 'position') lastReceivedId = message
    if (kind === 'chat') {
      lastReceivedId = message.messageId
      onChatMessage(message)
    }
    if (kind !== 'status') return
    // The service answers no calls for a token that is unknown or in use elsewhere.
    if (message !== 'CONNECTED') socket.close()
    changeStatus(message)
  },
  onDisconnect: () => changeStatus(navigator.onLine ? 'SERVER_INVALID' : 'NETWORK_UNAVAILABLE')
})

function callService<T = void>(callName: string, ...args: unknown[]): Promise<ChatAnswer<T>> {
  if (connectionStatus.value !== 'CONNECTED' && connectionStatus.value !== 'CONNECTING')
    return Promise.resolve({ code: NOT_SENT_CODE })
  const request = { call: ++lastCallNumber, name: callName, args }
  return new Promise(resolve => {
    const timer = setTimeout(() => {
      finishCall({ code: codeOfUnansweredCall() })
      if (connectionStatus.value === 'CONNECTED') socket.reconnect()
    }, ANSWER_TIMEOUT)
    function finishCall(answer: ChatAnswer<T>) {
      clearTimeout(timer)
      pendingCalls.delete(request.call)
      resolve(answer)
    }
    pendingCalls.set(request.call, { request, finishCall })
    if (connectionStatus.value === 'CONNECTED') socket.send(request)
  })
}

const readCallNames = ['history', 'conversations', 'unread', 'notification', 'discussion']

/** `callService` for pages: keeps the context (see `tapContext.ts`), as a request does. */
async function callInContext<T = void>(callName: string, ...args: unknown[]): Promise<ChatAnswer<T>> {
  const context = currentContext()
  const answer = await callService<T>(callName, ...args)
  await (readCallNames.includes(callName) ? resumeInFront : resumeContext)(context)
  return answer
}

/** Uploads a local file. Resolves to the address where others can fetch it, '' when that has failed. */
async function uploadFile(localPath: string): Promise<string> {
  const uploadAddress = new URL('outside/chat', new URL(serviceAddress, location.href)).href.replace(
    /^ws/,
    'http'
  )
  const answer = await requestWithRetry({
    url: uploadAddress,
    headers: { authorization: token },
    files: { file: localPath }
  })
  const url = answer.ok ? answer.text.trim() : ''
  // A gateway may answer with a page or a text of its own.
  return /^[^<{"]\S*$/.test(url) && url.includes('/') ? url : ''
}

/** Waits for a connection that has just broken, and resolves to whether it came back in time. */
const waitForReconnect = () =>
  new Promise<boolean>(resolve => {
    const endWait = (isReconnected: boolean) => {
      clearTimeout(timer)
      stopWatching()
      resolve(isReconnected)
    }
    const timer = setTimeout(() => endWait(false), disconnectedAt + ANSWER_TIMEOUT - Date.now())
    const stopWatching = watch(connectionStatus, newStatus => {
      if (newStatus === 'CONNECTED') endWait(true)
      else if (!isConnectionBroken()) endWait(false)
    })
  })
const isConnectionBroken = () =>
  ['CONNECTING', 'NETWORK_UNAVAILABLE', 'SERVER_INVALID'].includes(connectionStatus.value)

async function sendOnce({ conversationType, targetId, messageUId, objectName, content }: ChatMessage) {
  const sentContent = { ...content }
  const senderToken = token
  for (const field of ['imageUrl', 'voicePath'] as const) {
    const path = content[field]
    if (!path || !files.fromLocalPath(path)) continue
    sentContent[field] = await uploadFile(path)
    if (!sentContent[field] || senderToken !== token) return { code: NOT_UPLOADED_CODE }
  }
  return callService<ChatMessage>(
    'send',
    { conversationType, targetId },
    { messageUId, objectName, content: sentContent }
  )
}

async function sendWithRetry(message: ChatMessage) {
  const senderToken = token
  const answer = await sendOnce(message)
  if (answer.result || !isConnectionBroken() || !(await waitForReconnect()) || senderToken !== token)
    return answer
  return sendOnce(message)
}

/** Whether a failed call may have succeeded: it was sent, but no answer has come. */
export const mayHaveSucceeded = ({ code }: ChatAnswer<unknown>) => code === UNANSWERED_CODE

/** The app's one connection to the chat service; every page shares it. */
export const chat = {
  init(address: string): { status: 'success' } | { status: 'error'; code: number } {
    serviceAddress = address
    return 'WebSocket' in globalThis ? { status: 'success' } : { status: 'error', code: -1 }
  },
  setOnReceiveMessageListener(listener: typeof onChatMessage) {
    onChatMessage = listener
  },
  setConnectionStatusListener(listener: typeof onStatusChange) {
    onStatusChange = listener
  },
  /** Reactive: a page that shows the status follows it. */
  getConnectionStatus: () => connectionStatus.value,
  connect(userToken: string) {
    if (userToken !== token) changeStatus('DISCONNECTED')
    else if (connectionStatus.value === 'CONNECTED') return
    token = userToken
    socket.close()
    socket.open(serviceAddress)
  },
  logout() {
    lastReceivedId = undefined
    socket.close()
    changeStatus('DISCONNECTED')
  },

  /** Resolves to the message as the service stores it. A message that is sent again still arrives only once. */
  send: sendWithRetry as (message: ChatMessage) => Promise<ChatAnswer<ChatMessage>>,
  /** The messages before the one with the id `beforeId`, or for -1 the latest; the newest first. */
  getHistoryMessages: (conversation: ChatTarget, beforeId: number, count: number) =>
    callInContext<ChatMessage[]>('history', conversation, beforeId, count),

  getConversationList: () => callInContext<Conversation[]>('conversations'),
  getTotalUnreadCount: () => callInContext<number>('unread'),
  clearMessagesUnreadStatus: (conversation: ChatTarget) => callInContext('read', conversation),
  /** Removes a conversation from the list until its next message. */
  removeConversation: (conversation: ChatTarget) => callInContext('remove', conversation),
  setConversationToTop: (conversation: ChatTarget, isTop: boolean) =>
    callInContext('pin', conversation, isTop),
  /** 0 for a silent conversation. */
  getConversationNotificationStatus: (conversation: ChatTarget) =>
    callInContext<0 | 1>('notification', conversation),
  setConversationNotificationStatus: (conversation: ChatTarget, newStatus: 'DO_NOT_DISTURB' | 'NOTIFY') =>
    callInContext('silence', conversation, newStatus === 'DO_NOT_DISTURB'),

  getDiscussion: (id: string) => callInContext<Discussion>('discussion', id),
  /** The user becomes a member too. */
  createDiscussion: (name: string, memberIds: string[]) =>
    callInContext<{ discussionId: string }>('create', name, memberIds),
  addMemberToDiscussion: (id: string, memberIds: string[]) => callInContext('add', id, memberIds),
  setDiscussionName: (id: string, name: string) => callInContext('rename', id, name),
  quitDiscussion: (id: string) => callInContext('quit', id)
}
