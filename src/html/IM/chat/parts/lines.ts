import { readExtra } from '@/script/im/extra'
import { asNumber, asText, equals } from '@/script/serviceValue'
import type { ChatMessageExtra } from '@/script/rows/chat'
import type { ChatMessage, LostMessage, MessageContent } from '@/shell/chatTypes'

type LineContent =
  | { kind: 'text'; text: string }
  | { kind: 'picture'; address: string }
  | { kind: 'voice'; path: string; label: string; width: number }
  | { kind: 'card'; title: string; description: string; extra: ChatMessageExtra }
  | { kind: 'notice' | 'other' }

export type MessageLine = LineContent & { message: ChatMessage; isOwn: boolean }

/** How a message is shown; nothing for one that can't be read. */
export function messageToLine(message: ChatMessage | LostMessage): MessageLine | undefined {
  const lineContent = message.senderUserId && message.content && toLineContent(message)
  return lineContent ? { ...lineContent, message, isOwn: message.messageDirection === 'SEND' } : undefined
}

function toLineContent({ objectName, content, conversationType }: ChatMessage): LineContent | undefined {
  switch (objectName) {
    case 'RC:TxtMsg':
      return { kind: 'text', text: asText(content.text) }
    case 'RC:ImgMsg':
      return { kind: 'picture', address: asText(content.imageUrl) }
    case 'RC:VcMsg':
      return {
        kind: 'voice',
        path: asText(content.voicePath),
        ...voiceLabelAndWidth(asNumber(content.duration) ?? 0)
      }
    case 'RC:ImgTextMsg': {
      const cardData = readExtra(content.extra)
      const description = [...asText(content.description)].slice(0, 44).join('')
      return cardData && { kind: 'card', title: asText(content.title), description, extra: cardData }
    }
    default:
      return { kind: objectName === 'RC:DizNtf' && conversationType !== 'PRIVATE' ? 'notice' : 'other' }
  }
}

function voiceLabelAndWidth(duration: number) {
  const seconds = Math.trunc(duration)
  return seconds > 60
    ? { label: `${Math.trunc(seconds / 60)}′${seconds % 60}″`, width: 150 }
    : { label: `${seconds}″`, width: 50 + 8 * (seconds - 1) }
}

/** The members that a notice says were added or removed. */
export const affectedMemberIdsOf = ({ type, extension }: MessageContent) =>
  equals(type, 1, 4) ? asText(extension).split(',').filter(Boolean) : []

export function noticeText(content: MessageContent, nameOf: (id: string) => string): string {
  const operatorName = nameOf(asText(content.operator))
  const memberNames = affectedMemberIdsOf(content).map(nameOf).join('、')
  const textByType: Record<string, string> = {
    1: `‘${operatorName}’邀请‘${memberNames}’加入了讨论组`,
    2: `‘${operatorName}’退出了讨论组`,
    3: `修改讨论组名为 ‘${asText(content.extension)}’`,
    4: `‘${memberNames}’被移出了讨论组`
  }
  return textByType[asText(content.type)] ?? ''
}

/** Messages that the service doesn't have come last, in the order of writing: the phone's clock may be wrong. */
const compareByTime = ({ message: a }: MessageLine, { message: b }: MessageLine) =>
  Number(!!a.sentStatus) - Number(!!b.sentStatus) ||
  (a.sentStatus ? 0 : a.sentTime - b.sentTime || a.messageId - b.messageId)

/** Adds messages to the lines. Each appears once, in the order of time. */
export function withMessages(lines: MessageLine[], messages: (ChatMessage | LostMessage)[]): MessageLine[] {
  const lineById = new Map(lines.map(line => [line.message.messageUId, line]))
  for (const message of messages) {
    const existingLine = lineById.get(message.messageUId)
    // Once the service has a message, it no longer changes.
    if (existingLine && !existingLine.message.sentStatus) continue
    const line = messageToLine(message)
    if (line) lineById.set(message.messageUId, line)
    else lineById.delete(message.messageUId)
  }
  return [...lineById.values()].sort(compareByTime)
}

/** Divides the lines into batches that end at `batchEndIds`. An unchanged batch stays the same array. */
export function toBatches(
  lines: MessageLine[],
  batchEndIds: Set<number>,
  previousBatches: MessageLine[][] = []
): MessageLine[][] {
  const batches: MessageLine[][] = []
  lines.forEach((line, index) => {
    if (!index || batchEndIds.has(lines[index - 1].message.messageId)) batches.push([])
    batches.at(-1)!.push(line)
  })
  const previousBatchByFirstLine = new Map(previousBatches.map(batch => [batch[0], batch]))
  return batches.map(batch => {
    const previousBatch = previousBatchByFirstLine.get(batch[0])
    return previousBatch?.length === batch.length &&
      previousBatch.every((line, index) => line === batch[index])
      ? previousBatch
      : batch
  })
}
