import type { ChatMessage, Conversation, ChatTarget } from '../../../src/shell/chatTypes'
import { refuse } from '../../service'
import type { Institution } from '../institution'
import type { Chat, Thread, NewMessage } from './chat'
import { chatStateOf } from './chatState'

const INVALID_CODE = 33003
const sendableTypes = ['RC:TxtMsg', 'RC:ImgMsg', 'RC:VcMsg', 'RC:ImgTextMsg']

/** What a person's phone can ask of the chat service. */
export function createChatCalls(institution: Institution, personId: string, now: Date) {
  const { chat } = chatStateOf(institution)
  const threadOf = (target: ChatTarget) => chat.ensureThread(personId, target)
  const listThreads = () =>
    chat.threadsOf(personId).filter(({ messages, isRemoved }) => messages.length && !isRemoved)
  const checkPeople = (ids: string[]) =>
    ids.every(id => institution.staff.some(person => person.id === id))
      ? ids
      : refuse('用户不存在', INVALID_CODE)

  return {
    send(target: ChatTarget, message: NewMessage) {
      if (!sendableTypes.includes(message.objectName) || !message.content) refuse('消息有误', INVALID_CODE)
      if (target.conversationType === 'PRIVATE') checkPeople([target.targetId])
      return chat.postMessage(personId, target, message, now)
    },
    history: (target: ChatTarget, beforeId: number, count: number) =>
      threadOf(target)
        .messages.filter(({ messageId }) => beforeId === -1 || messageId < beforeId)
        .slice(-count)
        .reverse(),

    conversations: () =>
      listThreads()
        .map(item => toConversation(chat, item))
        .sort((a, b) => Number(b.isTop) - Number(a.isTop) || b.sentTime - a.sentTime),
    unread: () => listThreads().reduce((sum, { unreadCount }) => sum + unreadCount, 0),
    read: (target: ChatTarget) => void (threadOf(target).unreadCount = 0),
    remove: (target: ChatTarget) => void Object.assign(threadOf(target), { isRemoved: true, unreadCount: 0 }),
    pin: (target: ChatTarget, isTop: boolean) => void (threadOf(target).isTop = isTop),
    notification: (target: ChatTarget) => (threadOf(target).isSilent ? 0 : 1),
    silence: (target: ChatTarget, isSilent: boolean) => void (threadOf(target).isSilent = isSilent),

    discussion: (id: string) => chat.discussionOf(personId, id),
    create: (name: string, memberIds: string[]) => ({
      discussionId: chat.createDiscussion(personId, name, checkPeople(memberIds), now)
    }),
    add: (id: string, memberIds: string[]) => chat.addMembers(personId, id, checkPeople(memberIds), now),
    rename: (id: string, name: string) =>
      chat.renameDiscussion(personId, id, name || refuse('名称有误', INVALID_CODE), now),
    quit: (id: string) => chat.leaveDiscussion(personId, id, now)
  }
}

export type ChatCalls = ReturnType<typeof createChatCalls>

function toConversation(
  chat: Chat,
  { conversationType, targetId, messages, unreadCount, isTop }: Thread
): Conversation {
  const { objectName, senderUserId, sentTime, content } = messages.at(-1)!
  return {
    conversationType,
    targetId,
    conversationTitle: chat.discussions.get(targetId)?.name ?? '',
    objectName,
    senderUserId,
    sentTime,
    latestMessage: content,
    unreadMessageCount: unreadCount,
    isTop
  }
}

/** The messages after the one with the id `sinceId`, in order. */
export const messagesSince = (institution: Institution, personId: string, sinceId: number): ChatMessage[] =>
  chatStateOf(institution)
    .chat.threadsOf(personId)
    .flatMap(({ messages }) => messages.filter(({ messageId }) => messageId > sinceId))
    .sort((a, b) => a.messageId - b.messageId)
