import { dateToStr } from '@/script/dates'
import { readExtra } from '@/script/im/extra'
import { asText } from '@/script/loose'
import type { ConversationRef } from '@/script/rows/chat'
import { isIn } from '@/shell/chatOutbox'
import type { ChatMessage, Conversation } from '@/shell/chatTypes'

export interface ConversationRow extends Required<ConversationRef> {
  isGroup: boolean
  lastMessage: string
  lastMessageTime: string
  /** Number of unread messages. */
  tipsNum: number
}

/** Conversations with only unsent messages, which the service doesn't list. */
export function unsentConversations(unsent: ChatMessage[], known: Conversation[]): Conversation[] {
  const last = new Map(unsent.map(message => [message.targetId, message]))
  return [...last.values()]
    .filter(message => message.conversationType !== 'CLINIC' && !known.some(one => isIn(one, message)))
    .map(message => ({
      ...message,
      latestMessage: message.content,
      conversationTitle: '',
      unreadMessageCount: 0,
      isTop: false
    }))
}

export function conversationRow(conversation: Conversation, now: Date): ConversationRow {
  const { targetId, conversationType, senderUserId, latestMessage, conversationTitle } = conversation
  const isGroup = conversationType !== 'PRIVATE'
  const extra = readExtra(latestMessage?.extra)
  const named = asText(targetId === senderUserId ? extra?.sendName : extra?.userName)
  return {
    ID: targetId,
    converType: conversationType,
    isTop: conversation.isTop,
    userName: named || (isGroup ? conversationTitle : ''),
    isGroup,
    lastMessage: summary(conversation),
    lastMessageTime: timeText(new Date(conversation.sentTime), now),
    tipsNum: conversation.unreadMessageCount
  }
}

function summary({ objectName, latestMessage }: Conversation) {
  const texts: Record<string, string> = {
    'RC:VcMsg': '[语音]',
    'RC:ImgMsg': '[图片]',
    'RC:ImgTextMsg': `[${asText(latestMessage?.title)}]`,
    'RC:TxtMsg': asText(latestMessage?.text)
  }
  return texts[objectName] ?? ''
}

function timeText(time: Date, now: Date) {
  if (time.getFullYear() !== now.getFullYear()) return ''
  if (time.getMonth() !== now.getMonth()) return dateToStr(time, 'MM月')
  return dateToStr(time, time.getDate() === now.getDate() ? 'hh:mm' : 'MM/dd')
}
