import { chat } from './chat'
import type { ChatMessage, MessageContent, Target } from './chatTypes'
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

/** The last message of each conversation that waits for its turn. */
const lastTurns = new Map<string, Promise<unknown>>()

/**
 * Sends a new or a failed message, after those of its conversation that are on their way: a text may speak of the
 * picture before it. `report` hears of it at once, and again when it has arrived or failed.
 */
export function dispatch(message: ChatMessage, report: (message: ChatMessage) => void): Promise<void> {
  forget(message)
  storage.set('chatOutbox', [...all(), message])
  onTheirWay.add(message.messageUId)
  report({ ...message, sentStatus: 'SENDING' })

  const conversation = `${message.conversationType} ${message.targetId}`
  const deliver = async () => {
    // Somebody else may have signed in meanwhile.
    const { result } = isKept(message) ? await chat.send(message) : {}
    onTheirWay.delete(message.messageUId)
    if (!isKept(message)) return
    if (result) forget(message)
    // Its local files need not be fetched.
    report(result ? { ...result, content: message.content } : { ...message, sentStatus: 'FAILED' })
  }
  const turn = (lastTurns.get(conversation) ?? Promise.resolve()).then(deliver, deliver)
  lastTurns.set(conversation, turn)
  return turn
}
