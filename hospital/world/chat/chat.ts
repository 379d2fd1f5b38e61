import type { ChatMessage, Discussion, MessageContent, Target } from '../../../src/shell/chatTypes'
import { refuse } from '../../service'

/** One person's copy of a conversation. */
export interface Thread extends Target {
  messages: ChatMessage[]
  unread: number
  isTop: boolean
  isSilent: boolean
  isRemoved: boolean
}

export type Written = Pick<ChatMessage, 'objectName' | 'content'> & { messageUId?: string }

const NO_MEMBER = 21406

export const inDiscussion = (targetId: string): Target => ({ conversationType: 'DISCUSSION', targetId })

/** The chat service for the staff of one hospital. People are ids such as "0020_1003". */
export class Chat {
  readonly discussions = new Map<string, Discussion>()
  /** Sends a message to a person's phone, if it is connected. */
  deliver = (_to: string, _message: ChatMessage): unknown => undefined
  private threads = new Map<string, Thread[]>()
  private lastId = 0

  threadsOf(person: string): Thread[] {
    if (!this.threads.has(person)) this.threads.set(person, [])
    return this.threads.get(person)!
  }

  thread(person: string, { conversationType, targetId }: Target): Thread {
    const all = this.threadsOf(person)
    const known = all.find(one => one.targetId === targetId && one.conversationType === conversationType)
    if (known) return known
    const state = { messages: [], unread: 0, isTop: false, isSilent: false, isRemoved: false }
    all.push({ conversationType, targetId, ...state })
    return all.at(-1)!
  }

  discussion(member: string, id: string): Discussion {
    const found = this.discussions.get(id)
    return found?.memberIdList.includes(member) ? found : refuse('不在讨论组中', NO_MEMBER)
  }

  /** Adds a message for everybody in its conversation and returns the sender's copy. */
  post(from: string, target: Target, { objectName, content, messageUId }: Written, time: Date): ChatMessage {
    const isPrivate = target.conversationType === 'PRIVATE'
    const readers = isPrivate ? [from, target.targetId] : this.discussion(from, target.targetId).memberIdList
    const ownMessages = this.thread(from, target).messages
    const sentBefore = ownMessages.find(message => message.messageUId === messageUId)
    if (sentBefore) return sentBefore

    // Ids follow the clock, so that they go on rising after a restart.
    const messageId = (this.lastId = Math.max(this.lastId + 1, time.getTime()))
    const isNotice = objectName === 'RC:DizNtf'
    for (const reader of new Set(readers)) {
      const isOwn = reader === from
      const thread = this.thread(reader, isPrivate && !isOwn ? { ...target, targetId: from } : target)
      const message: ChatMessage = {
        conversationType: thread.conversationType,
        targetId: thread.targetId,
        messageId,
        messageUId: messageUId ?? String(messageId),
        objectName,
        content,
        messageDirection: isOwn ? 'SEND' : 'RECEIVE',
        senderUserId: from,
        sentTime: time.getTime()
      }
      thread.messages.push(message)
      thread.isRemoved = false
      if (!isOwn && !isNotice) thread.unread++
      if (!isOwn || isNotice) this.deliver(reader, message)
    }
    return ownMessages.at(-1)!
  }

  private notice(operator: string, id: string, content: MessageContent, time: Date) {
    this.post(
      operator,
      inDiscussion(id),
      { objectName: 'RC:DizNtf', content: { ...content, operator } },
      time
    )
  }

  create(creator: string, name: string, members: string[], time: Date): string {
    const id = `D${this.discussions.size + 1}-${time.getTime()}`
    this.discussions.set(id, { name, memberIdList: [creator] })
    this.add(creator, id, members, time)
    return id
  }

  add(member: string, id: string, people: string[], time: Date): void {
    const { memberIdList } = this.discussion(member, id)
    const fresh = [...new Set(people)].filter(person => !memberIdList.includes(person))
    memberIdList.push(...fresh)
    if (fresh.length) this.notice(member, id, { type: 1, extension: fresh.join(',') }, time)
  }

  rename(member: string, id: string, name: string, time: Date): void {
    this.discussion(member, id).name = name
    this.notice(member, id, { type: 3, extension: name }, time)
  }

  quit(member: string, id: string, time: Date): void {
    const { memberIdList } = this.discussion(member, id)
    this.notice(member, id, { type: 2, extension: '' }, time)
    memberIdList.splice(memberIdList.indexOf(member), 1)
    const others = this.threadsOf(member).filter(({ targetId }) => targetId !== id)
    this.threads.set(member, others)
  }
}
