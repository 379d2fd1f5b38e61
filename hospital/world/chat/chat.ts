import type { ChatMessage, Discussion, MessageContent, ChatTarget } from '../../../src/shell/chatTypes'
import { refuse } from '../../service'

/** One person's copy of a conversation. */
export interface Thread extends ChatTarget {
  messages: ChatMessage[]
  unreadCount: number
  isTop: boolean
  isSilent: boolean
  isRemoved: boolean
}

export type NewMessage = Pick<ChatMessage, 'objectName' | 'content'> & { messageUId?: string }

const NOT_MEMBER_CODE = 21406

export const targetOfDiscussion = (targetId: string): ChatTarget => ({
  conversationType: 'DISCUSSION',
  targetId
})

/** The chat service for the staff of one hospital. People are ids such as "0020_1003". */
export class Chat {
  readonly discussions = new Map<string, Discussion>()
  /** Sends a message to a person's phone, if it is connected. */
  deliverToPhone = (_to: string, _message: ChatMessage): unknown => undefined
  private threadsByPerson = new Map<string, Thread[]>()
  private lastMessageId = 0

  threadsOf(personId: string): Thread[] {
    if (!this.threadsByPerson.has(personId)) this.threadsByPerson.set(personId, [])
    return this.threadsByPerson.get(personId)!
  }

  ensureThread(personId: string, { conversationType, targetId }: ChatTarget): Thread {
    const threads = this.threadsOf(personId)
    const existingThread = threads.find(
      thread => thread.targetId === targetId && thread.conversationType === conversationType
    )
    if (existingThread) return existingThread
    const initialState = { messages: [], unreadCount: 0, isTop: false, isSilent: false, isRemoved: false }
    threads.push({ conversationType, targetId, ...initialState })
    return threads.at(-1)!
  }

  discussionOf(memberId: string, id: string): Discussion {
    const discussion = this.discussions.get(id)
    return discussion?.memberIdList.includes(memberId) ? discussion : refuse('不在讨论组中', NOT_MEMBER_CODE)
  }

  /** Adds a message for everybody in its conversation and returns the sender's copy. */
  postMessage(
    senderId: string,
    target: ChatTarget,
    { objectName, content, messageUId }: NewMessage,
    time: Date
  ): ChatMessage {
    const isPrivate = target.conversationType === 'PRIVATE'
    const readerIds = isPrivate
      ? [senderId, target.targetId]
      : this.discussionOf(senderId, target.targetId).memberIdList
    const ownMessages = this.ensureThread(senderId, target).messages
    const sentCopy = ownMessages.find(message => message.messageUId === messageUId)
    if (sentCopy) return sentCopy

    // Ids follow the clock, so that they go on rising after a restart.
    const messageId = (this.lastMessageId = Math.max(this.lastMessageId + 1, time.getTime()))
    const isNotice = objectName === 'RC:DizNtf'
    for (const readerId of new Set(readerIds)) {
      const isOwn = readerId === senderId
      const thread = this.ensureThread(
        readerId,
        isPrivate && !isOwn ? { ...target, targetId: senderId } : target
      )
      const message: ChatMessage = {
        conversationType: thread.conversationType,
        targetId: thread.targetId,
        messageId,
        messageUId: messageUId ?? String(messageId),
        objectName,
        content,
        messageDirection: isOwn ? 'SEND' : 'RECEIVE',
        senderUserId: senderId,
        sentTime: time.getTime()
      }
      thread.messages.push(message)
      thread.isRemoved = false
      if (!isOwn && !isNotice) thread.unreadCount++
      if (!isOwn || isNotice) this.deliverToPhone(readerId, message)
    }
    return ownMessages.at(-1)!
  }

  private postNotice(operatorId: string, id: string, content: MessageContent, time: Date) {
    this.postMessage(
      operatorId,
      targetOfDiscussion(id),
      { objectName: 'RC:DizNtf', content: { ...content, operator: operatorId } },
      time
    )
  }

  createDiscussion(creatorId: string, name: string, memberIds: string[], time: Date): string {
    const id = `D${this.discussions.size + 1}-${time.getTime()}`
    this.discussions.set(id, { name, memberIdList: [creatorId] })
    this.addMembers(creatorId, id, memberIds, time)
    return id
  }

  addMembers(memberId: string, id: string, personIds: string[], time: Date): void {
    const { memberIdList } = this.discussionOf(memberId, id)
    const newMemberIds = [...new Set(personIds)].filter(personId => !memberIdList.includes(personId))
    memberIdList.push(...newMemberIds)
    if (newMemberIds.length)
      this.postNotice(memberId, id, { type: 1, extension: newMemberIds.join(',') }, time)
  }

  renameDiscussion(memberId: string, id: string, name: string, time: Date): void {
    this.discussionOf(memberId, id).name = name
    this.postNotice(memberId, id, { type: 3, extension: name }, time)
  }

  leaveDiscussion(memberId: string, id: string, time: Date): void {
    const { memberIdList } = this.discussionOf(memberId, id)
    this.postNotice(memberId, id, { type: 2, extension: '' }, time)
    memberIdList.splice(memberIdList.indexOf(memberId), 1)
    const otherThreads = this.threadsOf(memberId).filter(({ targetId }) => targetId !== id)
    this.threadsByPerson.set(memberId, otherThreads)
  }
}
