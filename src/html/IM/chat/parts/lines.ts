import { readExtra } from '@/script/im/extra'
import { asNumber, asText, is } from '@/script/loose'
import type { ChatMessageExtra } from '@/script/rows/chat'
import type { ChatMessage, LostMessage, MessageContent } from '@/shell/chatTypes'

type Shown =
  | { kind: 'text'; text: string }
  | { kind: 'picture'; address: string }
  | { kind: 'voice'; path: string; label: string; width: number }
  | { kind: 'card'; title: string; description: string; extra: ChatMessageExtra }
  | { kind: 'notice' | 'other' }

export type Line = Shown & { message: ChatMessage; isMe: boolean }

/** How a message is shown; nothing for one that can't be read. */
export function messageToLine(message: ChatMessage | LostMessage): Line | undefined {
  const shown = message.senderUserId && message.content && show(message)
  return shown ? { ...shown, message, isMe: message.messageDirection === 'SEND' } : undefined
}

function show({ objectName, content, conversationType }: ChatMessage): Shown | undefined {
  switch (objectName) {
    case 'RC:TxtMsg':
      return { kind: 'text', text: asText(content.text) }
    case 'RC:ImgMsg':
      return { kind: 'picture', address: asText(content.imageUrl) }
    case 'RC:VcMsg':
      return { kind: 'voice', path: asText(content.voicePath), ...voiceSize(asNumber(content.duration) ?? 0) }
    case 'RC:ImgTextMsg': {
      const extra = readExtra(content.extra)
      const description = [...asText(content.description)].slice(0, 44).join('')
      return extra && { kind: 'card', title: asText(content.title), description, extra }
    }
    default:
      return { kind: objectName === 'RC:DizNtf' && conversationType !== 'PRIVATE' ? 'notice' : 'other' }
  }
}

function voiceSize(duration: number) {
  const seconds = Math.trunc(duration)
  return seconds > 60
    ? { label: `${Math.trunc(seconds / 60)}′${seconds % 60}″`, width: 150 }
    : { label: `${seconds}″`, width: 50 + 8 * (seconds - 1) }
}

/** The members that a notice says were added or removed. */
export const affectedMembers = ({ type, extension }: MessageContent) =>
  is(type, 1, 4) ? asText(extension).split(',').filter(Boolean) : []

export function noticeText(content: MessageContent, nameOf: (id: string) => string): string {
  const operator = nameOf(asText(content.operator))
  const people = affectedMembers(content).map(nameOf).join('、')
  const texts: Record<string, string> = {
    1: `‘${operator}’邀请‘${people}’加入了讨论组`,
    2: `‘${operator}’退出了讨论组`,
    3: `修改讨论组名为 ‘${asText(content.extension)}’`,
    4: `‘${people}’被移出了讨论组`
  }
  return texts[asText(content.type)] ?? ''
}

/** Messages that the service doesn't have come last, in the order of writing: the phone's clock may be wrong. */
const byTime = ({ message: a }: Line, { message: b }: Line) =>
  Number(!!a.sentStatus) - Number(!!b.sentStatus) ||
  (a.sentStatus ? 0 : a.sentTime - b.sentTime || a.messageId - b.messageId)

/** Adds messages to the lines. Each appears once, in the order of time. */
export function withMessages(lines: Line[], messages: (ChatMessage | LostMessage)[]): Line[] {
  const byId = new Map(lines.map(line => [line.message.messageUId, line]))
  for (const message of messages) {
    const known = byId.get(message.messageUId)
    // Once the service has a message, it no longer changes.
    if (known && !known.message.sentStatus) continue
    const line = messageToLine(message)
    if (line) byId.set(message.messageUId, line)
    else byId.delete(message.messageUId)
  }
  return [...byId.values()].sort(byTime)
}

/** Divides the lines into batches that end with the messages in `ends`. An unchanged batch stays the same array. */
export function inBatches(lines: Line[], ends: Set<number>, before: Line[][] = []): Line[][] {
  const batches: Line[][] = []
  lines.forEach((line, at) => {
    if (!at || ends.has(lines[at - 1].message.messageId)) batches.push([])
    batches.at(-1)!.push(line)
  })
  const known = new Map(before.map(batch => [batch[0], batch]))
  return batches.map(batch => {
    const old = known.get(batch[0])
    return old?.length === batch.length && old.every((line, at) => line === batch[at]) ? old : batch
  })
}
