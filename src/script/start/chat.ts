import { chat } from '@/shell/chat'
import { readUnsentMessages, updateInOutbox } from '@/shell/chatOutbox'
import type { ConnectionStatus } from '@/shell/chatTypes'
import { confirm, toast } from '@/shell/dialogs'
import { sendEvent } from '@/shell/events'
import { storage } from '@/shell/storage'
import { log } from '@/shell/system'
import { appService } from '../api'
import { M_alert } from '../messages'
import { oneAtATime } from '../oneAtATime'
import { asText } from '../serviceValue'
import { isSignedIn, session } from '../session'
import { settings } from '../settings'

const statusTexts: Record<ConnectionStatus, string> = {
  CONNECTED: '连接成功',
  CONNECTING: '连接中',
  DISCONNECTED: '断开连接',
  KICKED: '用户账户在其他设备登录，本机会被踢掉线',
  NETWORK_UNAVAILABLE: '网络不可用',
  SERVER_INVALID: '服务器异常或无法连接',
  TOKEN_INCORRECT: 'Token 不正确'
}

/** Only one device at a time receives a person's messages. */
const askToContinueHere = oneAtATime(async () => {
  const text = '您的聊天已在另一台设备上登录，本机收不到新的聊天消息'
  const buttonIndex = await confirm({
    title: '提示',
    text,
    buttons: ['知道了', '在本机继续'],
    staysOpen: true
  })
  if (buttonIndex === 1) rongCloud()
})

/** Names the receivers of messages that may not have been sent. Each failed attempt is reported only once. */
export async function alertUnsentMessages(): Promise<void> {
  const failedMessages = readUnsentMessages().filter(
    ({ sentStatus, isTold }) => sentStatus === 'FAILED' && !isTold
  )
  const receiverNames = failedMessages
    .map(({ receiver }) => receiver || '他人')
    .concat(storage.get('textUnderWay') ?? [])
  if (!receiverNames.length) return
  await M_alert(`发给${[...new Set(receiverNames)].join('、')}的消息可能没有发出，请打开对话查看`)
  storage.remove('textUnderWay')
  for (const message of failedMessages) updateInOutbox({ ...message, isTold: true })
}

/** `Token` of the sign-in that has requested a chat token in the last ten minutes. */
let signInWithRecentRequest = ''

/**
 * Requests a chat token, because some sign-ins bring none and others outlive theirs. A hospital that answers without
 * one is asked again after ten minutes.
 */
async function renewChatToken() {
  const signIn = session('Token')
  if (!isSignedIn() || signIn === signInWithRecentRequest) return
  signInWithRecentRequest = signIn
  setTimeout(() => {
    if (signIn !== session('Token')) return
    signInWithRecentRequest = ''
    if (['DISCONNECTED', 'TOKEN_INCORRECT'].includes(chat.getConnectionStatus())) rongCloud()
  }, 600_000)
  const options = { progress: 'none', hidesErrors: true } as const
  const chatToken = asText(await appService.post('GetRongYunToken', {}, options))
  if (!chatToken || signIn !== session('Token')) return
  storage.set('RongYunToken', chatToken)
  rongCloud()
}

/** Connects the user to the chat, and emits an event for each received message. */
export function rongCloud(): void {
  const initResult = chat.init(settings.socketAddress)
  if (initResult.status === 'error') toast(String(initResult.code))
  chat.setOnReceiveMessageListener(message => {
    const openConversationId = storage.get('当前会话ID')
    if (openConversationId && openConversationId === message.targetId)
      sendEvent('addMessage', { message, position: 'Left', isMe: false })
    sendEvent('addLiaoTianLBEvent', { message })
  })
  chat.setConnectionStatusListener(status => {
    log(statusTexts[status] ?? '未知错误')
    if (status === 'CONNECTED') sendEvent('chatConnected')
    if (status === 'KICKED') void askToContinueHere()
    if (status === 'TOKEN_INCORRECT') void renewChatToken()
  })
  const token = session('RongYunToken')
  if (token) chat.connect(token)
  else void renewChatToken()
}
