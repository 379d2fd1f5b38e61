import { chat } from './chat'
import type { ChatMessage, MessageContent, Target } from './chatTypes'
import { toast } from './dialogs'
import { send } from './events'
import { files } from './files'
import { newId } from './newId'
import { storage } from './storage'

// Messages that the chat service does not have yet. They stay on the phone, so that none is lost unnoticed.

const outbox = () => storage.get('chatOutbox') ?? []
const store = (messages: ChatMessage[]) => storage.set('chatOutbox', messages)

/** Messages that are being sent, by id. One of another user, from an earlier sign-in, may never settle. */
const attempts = new Map<string | undefined, Promise<void>>()

const isInOutbox = (id: string | undefined) => outbox().some(({ messageUId }) => messageUId === id)

export const isIn = (target: Target, message: Target) =>
  message.targetId === target.targetId && message.conversationType === target.conversationType

const without = ({ messageUId }: ChatMessage) => outbox().filter(message => message.messageUId !== messageUId)
export const forget = (message: ChatMessage): void => store(without(message))

/** Keeps a change of an unsent message, such as its picture's address, in case the app restarts. */
export const update = (message: ChatMessage): void =>
  store(outbox().map(one => (one.messageUId === message.messageUId ? message : one)))

export const unsentMessages = (): ChatMessage[] =>
  outbox().map(message => ({
    ...message,
    sentStatus: attempts.has(message.messageUId) ? 'SENDING' : 'FAILED'
  }))
export const unsentIn = (target: Target): ChatMessage[] =>
  unsentMessages().filter(message => isIn(target, message))

export const newMessage = (
  target: Target & Pick<ChatMessage, 'receiver'>,
  senderUserId: string,
  objectName: string,
  content: MessageContent
) =>
  ({
    ...target,
    messageId: 0,
    messageUId: newId(),
    objectName,
    content,
    messageDirection: 'SEND',
    senderUserId,
    sentTime: Date.now()
  }) satisfies ChatMessage

/** Whether the phone has the picture or voice of a message. Waits for one that is still being made. */
async function hasFile({ content }: ChatMessage) {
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
  const before = unsentIn(message).find(({ messageUId }) => messageUId === message.after)
  if (before?.sentStatus === 'FAILED' && !(await resend(before, deliver))) return false
  if (await hasFile(message)) {
    deliver(message)
    return true
  }
  forget(message)
  send('addMessage', { message: { ...message, content: undefined }, isMe: true })
  toast('图片或语音已丢失，请重新选图或录音')
  return false
}

/** Id of the latest message that is being sent in a conversation. */
const latestPending = (target: Target) =>
  outbox().findLast(message => isIn(target, message) && attempts.has(message.messageUId))?.messageUId

/** Waits for the messages that are being sent in a conversation; false when one has failed. */
export async function waitForPending(target: Target): Promise<boolean> {
  const last = latestPending(target)
  await attempts.get(last)?.catch(() => {})
  return !isInOutbox(last)
}

/**
 * Sends a new or a failed message, after those that are being sent in its conversation: a text may refer to the
 * picture before it, and fails with that. `report` runs at once, and again when the message has arrived or failed.
 */
export function dispatch(
  written: ChatMessage,
  report: (message: ChatMessage) => void,
  deliver = chat.send
): void {
  if (attempts.has(written.messageUId)) return
  const message = { ...written, after: latestPending(written), isTold: false }
  const before = waitForPending(message)
  store([...without(message), message])

  async function attempt() {
    const isReady = (await before) && (await hasFile(message))
    // Another user may have signed in meanwhile.
    const { result } = isReady && isInOutbox(message.messageUId) ? await deliver(message) : {}
    attempts.delete(message.messageUId)
    if (!isInOutbox(message.messageUId)) return
    if (result) {
      forget(message)
      // Keeps the phone's own picture or voice, which need not be downloaded.
      return report({ ...result, content: message.content })
    }
    report({ ...message, sentStatus: 'FAILED' })
  }
  attempts.set(message.messageUId, attempt())
  report({ ...message, sentStatus: 'SENDING' })
}
