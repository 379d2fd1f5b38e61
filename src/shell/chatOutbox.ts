import { chat } from './chat'
import type { ChatMessage, MessageContent, Target } from './chatTypes'
import { toast } from './dialogs'
import { send } from './events'
import { files } from './files'
import { newId } from './newId'
import { storage } from './storage'

// Messages that the service does not have yet. They stay on the phone, so that none is lost without a sign.

const all = () => storage.get<ChatMessage[]>('chatOutbox') ?? []
const store = (messages: ChatMessage[]) => storage.set('chatOutbox', messages)

/** Those on their way, by id. One of somebody else, from an earlier sign-in, may never end. */
const attempts = new Map<string | undefined, Promise<void>>()

const isKept = (id: string | undefined) => all().some(({ messageUId }) => messageUId === id)

export const isIn = (target: Target, message: Target) =>
  message.targetId === target.targetId && message.conversationType === target.conversationType

const without = ({ messageUId }: ChatMessage) => all().filter(message => message.messageUId !== messageUId)
export const forget = (message: ChatMessage): void => store(without(message))

/** Keeps what a message on its way has got since, such as the address of its picture: the app may restart. */
export const update = (message: ChatMessage): void =>
  store(all().map(one => (one.messageUId === message.messageUId ? message : one)))

export const unsentMessages = (): ChatMessage[] =>
  all().map(message => ({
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

/** Whether the phone has the picture or voice of a message; one that is still being made is waited for. */
async function isWhole({ content }: ChatMessage) {
  const path = files.fromLocalPath(content.imageUrl ?? content.voicePath ?? '')
  return !path || !!(await files.read(path))
}

/**
 * Sends a failed message again, and first what it was written after, if that has failed as well. One that can never be
 * sent is given up; what was written after it then waits for another tap.
 */
export async function resend(
  message: ChatMessage,
  deliver: (message: ChatMessage) => void
): Promise<boolean> {
  const before = unsentIn(message).find(({ messageUId }) => messageUId === message.after)
  if (before?.sentStatus === 'FAILED' && !(await resend(before, deliver))) return false
  if (await isWhole(message)) {
    deliver(message)
    return true
  }
  forget(message)
  send('addMessage', { message: { ...message, content: undefined }, isMe: true })
  toast('图片或语音已丢失，请重新选图或录音')
  return false
}

/** What was written last of all that is on its way in a conversation. */
const lastOnItsWay = (target: Target) =>
  all().findLast(message => isIn(target, message) && attempts.has(message.messageUId))?.messageUId

/** Ends when all that is on its way in a conversation has been tried; false when something has failed. */
export async function allArrive(target: Target): Promise<boolean> {
  const last = lastOnItsWay(target)
  await attempts.get(last)?.catch(() => {})
  return !isKept(last)
}

/**
 * Sends a new or a failed message, after those of its conversation that are on their way: a text may speak of the
 * picture before it, and fails with that. `report` hears of it at once, and again when it has arrived or failed.
 */
export function dispatch(
  written: ChatMessage,
  report: (message: ChatMessage) => void,
  deliver = chat.send
): void {
  if (attempts.has(written.messageUId)) return
  const message = { ...written, after: lastOnItsWay(written), isTold: false }
  const before = allArrive(message)
  store([...without(message), message])

  async function attempt() {
    const isReady = (await before) && (await isWhole(message))
    // Somebody else may have signed in meanwhile.
    const { result } = isReady && isKept(message.messageUId) ? await deliver(message) : {}
    attempts.delete(message.messageUId)
    if (!isKept(message.messageUId)) return
    if (result) {
      forget(message)
      // Its local files need not be fetched.
      return report({ ...result, content: message.content })
    }
    report({ ...message, sentStatus: 'FAILED' })
  }
  attempts.set(message.messageUId, attempt())
  report({ ...message, sentStatus: 'SENDING' })
}
