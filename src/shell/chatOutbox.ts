import { chat } from './chat'
import type { ChatMessage, MessageContent, Target } from './chatTypes'
import { storage } from './storage'

// Messages that the service does not have yet. They stay on the phone, so that none is lost without a sign.

const onTheirWay = new Set<string>()
const all = () => storage.get<ChatMessage[]>('chatOutbox') ?? []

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

/** Sends a new or a failed message. `report` hears of it at once, and again when it has arrived or failed. */
export async function dispatch(message: ChatMessage, report: (message: ChatMessage) => void): Promise<void> {
  forget(message)
  storage.set('chatOutbox', [...all(), message])
  onTheirWay.add(message.messageUId)
  report({ ...message, sentStatus: 'SENDING' })
  const { result } = await chat.send(message)
  onTheirWay.delete(message.messageUId)
  if (result) forget(message)
  // Its local files need not be fetched.
  report(result ? { ...result, content: message.content } : { ...message, sentStatus: 'FAILED' })
}
