import { chat } from './chat'
import type { ChatMessage, MessageContent, Target } from './chatTypes'
import { toast } from './dialogs'
import { send } from './events'
import { files } from './files'
import { storage } from './storage'

// Messages that the service does not have yet. They stay on the phone, so that none is lost without a sign.

const onTheirWay = new Set<string>()
const all = () => storage.get<ChatMessage[]>('chatOutbox') ?? []

const isKept = ({ messageUId }: ChatMessage) => all().some(message => message.messageUId === messageUId)

export const isIn = (target: Target, message: Target) =>
  message.targetId === target.targetId && message.conversationType === target.conversationType

export function forget({ messageUId }: ChatMessage): void {
  storage.set(
    'chatOutbox',
    all().filter(message => message.messageUId !== messageUId)
  )
}

function keep(message: ChatMessage) {
  forget(message)
  storage.set('chatOutbox', [...all(), message])
}

export const unsentIn = (target: Target): ChatMessage[] =>
  all()
    .filter(message => isIn(target, message))
    .map(message => ({ ...message, sentStatus: onTheirWay.has(message.messageUId) ? 'SENDING' : 'FAILED' }))

export const failedTargets = (): string[] =>
  all().flatMap(({ messageUId, targetId }) => (onTheirWay.has(messageUId) ? [] : targetId))

export const newMessage = (
  target: Target,
  senderUserId: string,
  objectName: string,
  content: MessageContent
) =>
  ({
    ...target,
    messageId: 0,
    messageUId: crypto.randomUUID(),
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

/** A message that has failed and can never be sent is given up. */
export async function mayResend(message: ChatMessage): Promise<boolean> {
  if (await isWhole(message)) return true
  forget(message)
  send('addMessage', { message: { ...message, content: undefined }, isMe: true })
  toast('内容已无法读取，请重新发送')
  return false
}

/** The last message of each conversation that waits for its turn. */
const lastTurns = new Map<string, Promise<unknown>>()
const nameOf = ({ conversationType, targetId }: Target) => `${conversationType} ${targetId}`

/** Ends when all that is on its way in a conversation has arrived or failed. */
export const allTried = async (target: Target) => void (await lastTurns.get(nameOf(target)))

/**
 * Sends a new or a failed message, after those of its conversation that are on their way: a text may speak of the
 * picture before it. `report` hears of it at once, and again when it has arrived or failed.
 */
export function dispatch(
  message: ChatMessage,
  report: (message: ChatMessage) => void,
  deliver = chat.send
): Promise<void> {
  keep(message)
  onTheirWay.add(message.messageUId)
  report({ ...message, sentStatus: 'SENDING' })

  const attempt = async () => {
    // Somebody else may have signed in meanwhile.
    const { result } = (await isWhole(message)) && isKept(message) ? await deliver(message) : {}
    onTheirWay.delete(message.messageUId)
    if (!isKept(message)) return
    if (result) {
      forget(message)
      // Its local files need not be fetched.
      return report({ ...result, content: message.content })
    }
    // Its place is behind what was sent before it.
    const failed = { ...message, sentTime: Date.now() }
    keep(failed)
    report({ ...failed, sentStatus: 'FAILED' })
  }
  const turn = allTried(message).then(attempt, attempt)
  lastTurns.set(nameOf(message), turn)
  return turn
}
