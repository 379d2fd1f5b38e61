import { chat } from './chat'
import type { ChatMessage, MessageContent, ChatTarget } from './chatTypes'
import { toast } from './dialogs'
import { sendEvent } from './events'
import { files } from './files'
import { newId } from './newId'
import { storage } from './storage'

// Messages that are not delivered yet, to the chat service or, in a CLINIC chat, to the hospital. They stay on the phone,
// so that none is lost unnoticed.

const readOutbox = () => storage.get('chatOutbox') ?? []
const storeOutbox = (messages: ChatMessage[]) => storage.set('chatOutbox', messages)

/** Messages that are being sent, by id. One of another user, from an earlier sign-in, may never settle. */
const sendAttempts = new Map<string | undefined, Promise<void>>()

const isInOutbox = (id: string | undefined) => readOutbox().some(({ messageUId }) => messageUId === id)

export const isInConversation = (conversation: ChatTarget, message: ChatTarget) =>
  message.targetId === conversation.targetId && message.conversationType === conversation.conversationType

const outboxWithout = ({ messageUId }: ChatMessage) =>
  readOutbox().filter(message => message.messageUId !== messageUId)
export const removeFromOutbox = (message: ChatMessage): void => storeOutbox(outboxWithout(message))

/** Keeps a change of an unsent message, such as its picture's address, in case the app restarts. */
export const updateInOutbox = (message: ChatMessage): void =>
  storeOutbox(readOutbox().map(item => (item.messageUId === message.messageUId ? message : item)))

export const readUnsentMessages = (): ChatMessage[] =>
  readOutbox().map(message => ({
    ...message,
    sentStatus: sendAttempts.has(message.messageUId) ? 'SENDING' : 'FAILED'
  }))
export const readUnsentMessagesIn = (conversation: ChatTarget): ChatMessage[] =>
  readUnsentMessages().filter(message => isInConversation(conversation, message))

export const createMessage = (
  conversation: ChatTarget & Pick<ChatMessage, 'receiver'>,
  senderUserId: string,
  objectName: string,
  content: MessageContent
) =>
  ({
    ...conversation,
    messageId: 0,
    messageUId: newId(),
    objectName,
    content,
    messageDirection: 'SEND',
    senderUserId,
    sentTime: Date.now()
  }) satisfies ChatMessage

/** Whether the phone has the picture or voice that a message needs, if any. Waits for one that is still being made. */
async function hasNeededFile({ content }: ChatMessage) {
  const path = files.fromLocalPath(content.imageUrl ?? content.voicePath ?? '')
  return !path || !!(await files.read(path))
}

/**
 * Sends a failed message again. If the one that it was written `after` has failed too, that is sent first. A message
 * whose picture or voice is lost is removed; those written after it then wait for another tap.
 */
export async function resend(
  message: ChatMessage,
  deliver: (message: ChatMessage) => void
): Promise<boolean> {
  const previousMessage = readUnsentMessagesIn(message).find(({ messageUId }) => messageUId === message.after)
  if (previousMessage?.sentStatus === 'FAILED' && !(await resend(previousMessage, deliver))) return false
  if (await hasNeededFile(message)) {
    deliver(message)
    return true
  }
  removeFromOutbox(message)
  sendEvent('addMessage', { message: { ...message, content: undefined }, isMe: true })
  toast('图片或语音已丢失，请重新选图或录音')
  return false
}

/** Id of the latest message that is being sent in a conversation. */
const findLatestPendingId = (conversation: ChatTarget) =>
  readOutbox().findLast(
    message => isInConversation(conversation, message) && sendAttempts.has(message.messageUId)
  )?.messageUId

/** Waits for the messages that are being sent in a conversation; false when one has failed. */
export async function waitForPendingMessages(conversation: ChatTarget): Promise<boolean> {
  const latestId = findLatestPendingId(conversation)
  await sendAttempts.get(latestId)?.catch(() => {})
  return !isInOutbox(latestId)
}

/**
 * Sends a new or a failed message, after those that are being sent in its conversation: a text may refer to the
 * picture before it, and fails with that. `onUpdate` runs at once, and again when the message has arrived or failed.
 */
export function queueMessage(
  writtenMessage: ChatMessage,
  onUpdate: (message: ChatMessage) => void,
  deliver = chat.send
): void {
  if (sendAttempts.has(writtenMessage.messageUId)) return
  const message = { ...writtenMessage, after: findLatestPendingId(writtenMessage), isTold: false }
  const previousSends = waitForPendingMessages(message)
  storeOutbox([...outboxWithout(message), message])

  async function sendWhenReady() {
    const isReady = (await previousSends) && (await hasNeededFile(message))
    // Another user may have signed in meanwhile.
    const { result } = isReady && isInOutbox(message.messageUId) ? await deliver(message) : {}
    sendAttempts.delete(message.messageUId)
    if (!isInOutbox(message.messageUId)) return
    if (result) {
      removeFromOutbox(message)
      // Keeps the phone's own picture or voice, which need not be downloaded.
      return onUpdate({ ...result, content: message.content })
    }
    onUpdate({ ...message, sentStatus: 'FAILED' })
  }
  sendAttempts.set(message.messageUId, sendWhenReady())
  onUpdate({ ...message, sentStatus: 'SENDING' })
}
