import type { ChatMessage, Conversation, Target } from '../../../src/shell/chatTypes'
import { refuse } from '../../service'
import type { Institution } from '../institution'
import type { Chat, Thread, Written } from './chat'
import { talkOf } from './talk'

const INVALID = 33003
const sendable = ['RC:TxtMsg', 'RC:ImgMsg', 'RC:VcMsg', 'RC:ImgTextMsg']

/** What a person's phone can ask of the chat service. */
export function chatCalls(institution: Institution, user: string, now: Date) {
  const { chat } = talkOf(institution)
  const thread = (target: Target) => chat.thread(user, target)
  const listed = () => chat.threadsOf(user).filter(({ messages, isRemoved }) => messages.length && !isRemoved)
  const known = (ids: string[]) =>
    ids.every(id => institution.staff.some(person => person.id === id)) ? ids : refuse('用户不存在', INVALID)

  return {
    send(target: Target, written: Written) {
      if (!sendable.includes(written.objectName) || !written.content) refuse('消息有误', INVALID)
      if (target.conversationType === 'PRIVATE') known([target.targetId])
      return chat.post(user, target, written, now)
    },
    history: (target: Target, before: number, count: number) =>
      thread(target)
        .messages.filter(({ messageId }) => before === -1 || messageId < before)
        .slice(-count)
        .reverse(),

    conversations: () =>
      listed()
        .map(one => conversation(chat, one))
        .sort((a, b) => Number(b.isTop) - Number(a.isTop) || b.sentTime - a.sentTime),
    unread: () => listed().reduce((sum, { unread }) => sum + unread, 0),
    read: (target: Target) => void (thread(target).unread = 0),
    remove: (target: Target) => void Object.assign(thread(target), { isRemoved: true, unread: 0 }),
    pin: (target: Target, isTop: boolean) => void (thread(target).isTop = isTop),
    notification: (target: Target) => (thread(target).isSilent ? 0 : 1),
    silence: (target: Target, isSilent: boolean) => void (thread(target).isSilent = isSilent),

    discussion: (id: string) => chat.discussion(user, id),
    create: (name: string, members: string[]) => ({
      discussionId: chat.create(user, name, known(members), now)
    }),
    add: (id: string, members: string[]) => chat.add(user, id, known(members), now),
    rename: (id: string, name: string) => chat.rename(user, id, name || refuse('名称有误', INVALID), now),
    quit: (id: string) => chat.quit(user, id, now)
  }
}

export type ChatCalls = ReturnType<typeof chatCalls>

function conversation(
  chat: Chat,
  { conversationType, targetId, messages, unread, isTop }: Thread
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
    unreadMessageCount: unread,
    isTop
  }
}

/** The messages after the one with the id `since`, in order. */
export const messagesSince = (institution: Institution, user: string, since: number): ChatMessage[] =>
  talkOf(institution)
    .chat.threadsOf(user)
    .flatMap(({ messages }) => messages.filter(({ messageId }) => messageId > since))
    .sort((a, b) => a.messageId - b.messageId)
