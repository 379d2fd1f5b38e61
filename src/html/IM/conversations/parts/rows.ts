import { dateToStr } from '@/script/dates'
import { readExtra } from '@/script/im/extra'
import { asText } from '@/script/serviceValue'
import type { ConversationRef } from '@/script/rows/chat'
import { isInConversation } from '@/shell/chatOutbox'
import type { ChatMessage, Conversation } from '@/shell/chatTypes'

export interface ConversationRow extends Required<ConversationRef> {
  isGroup: boolean
  lastMessage: string
  lastMessageTime: string
  /** Number of unread messages. */
  tipsNum: number
}

/** Conversations with only unsent messages, which the service doesn't list. */
export function toUnsentConversations(
  unsentMessages: ChatMessage[],
  listedConversations: Conversation[]
): Conversation[] {
  const lastMessageByTarget = new Map(unsentMessages.map(message => [message.targetId, message]))
  return [...lastMessageByTarget.values()]
    .filter(
      message =>
        message.conversationType !== 'CLINIC' &&
        !listedConversations.some(conversation => isInConversation(conversation, message))
    )
    .map(message => ({
      ...message,
      latestMessage: message.content,
      conversationTitle: '',
      unreadMessageCount: 0,
      isTop: false
    }))
}

export function toConversationRow(conversation: Conversation, now: Date): ConversationRow {
  const { targetId, conversationType, senderUserId, latestMessage, conversationTitle } = conversation
  const isGroup = conversationType !== 'PRIVATE'
  const messageExtra = readExtra(latestMessage?.extra)
  const nameInMessage = asText(targetId === senderUserId ? messageExtra?.sendName : messageExtra?.userName)
  return {
    ID: targetId,
    converType: conversationType,
    isTop: conversation.isTop,
    userName: nameInMessage || (isGroup ? conversationTitle : ''),
    isGroup,
    lastMessage: messageSummaryOf(conversation),
    lastMessageTime: timeText(new Date(conversation.sentTime), now),
    tipsNum: conversation.unreadMessageCount
  }
}

function messageSummaryOf({ objectName, latestMessage }: Conversation) {
  const textByType: Record<string, string> = {
    'RC:VcMsg': '[语音]',
    'RC:ImgMsg': '[图片]',
    'RC:ImgTextMsg': `[${asText(latestMessage?.title)}]`,
    'RC:TxtMsg': asText(latestMessage?.text)
  }
  return textByType[objectName] ?? ''
}

function timeText(time: Date, now: Date) {
  if (time.getFullYear() !== now.getFullYear()) return ''
  if (time.getMonth() !== now.getMonth()) return dateToStr(time, 'MM月')
  return dateToStr(time, time.getDate() === now.getDate() ? 'hh:mm' : 'MM/dd')
}
