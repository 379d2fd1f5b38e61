import { showsTime } from '@/kit/chat/showsTime'
import { dateToStr, strToDate } from '@/script/dates'
import { asText, equals } from '@/script/serviceValue'
import type { ClinicChatMessage } from '@/script/rows/clinic'
import { renderTimeLong } from '@/script/serverDates'
import type { ChatMessage } from '@/shell/chatTypes'

export interface ChatLine {
  /** The text, or the address or local path of a picture. */
  content: string
  isPicture: boolean
  isOwn: boolean
  /** "yyyy-MM-dd hh:mm" */
  time: string
  /** Only for messages of the doctor that the service hasn't returned yet. */
  state?: 'sending' | 'sent' | 'unsent'
  /** Only for a picture that the service hasn't returned yet. */
  message?: ChatMessage
}

export function lineOf({ NeiRong, NeiRongLX, YiShengHFBZ, CaoZuoSJ }: ClinicChatMessage): ChatLine {
  const content = asText(NeiRong)
  return {
    content,
    isPicture: equals(NeiRongLX, 2) && /^https?:\/\//i.test(content),
    isOwn: equals(YiShengHFBZ, 1),
    time: asText(renderTimeLong(asText(CaoZuoSJ)))
  }
}

export const pictureLineOf = (message: ChatMessage): ChatLine => ({
  content: message.content.imageUrl!,
  isPicture: true,
  isOwn: true,
  time: dateToStr(new Date(message.sentTime), 'yyyy-MM-dd hh:mm'),
  state: message.sentStatus ? (message.sentStatus === 'SENDING' ? 'sending' : 'unsent') : 'sent',
  message
})

export const isInOutbox = ({ message }: ChatLine) => !!message?.sentStatus

/** The time to show above a message that follows a pause of more than five minutes. */
export const checkTime = (line: ChatLine, previousLine: ChatLine | undefined) =>
  showsTime(strToDate(line.time), previousLine?.time ? strToDate(previousLine.time) : undefined, 5)
    ? line.time.replaceAll('-', '/')
    : ''
