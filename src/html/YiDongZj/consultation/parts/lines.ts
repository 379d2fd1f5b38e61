import { showsTime } from '@/kit/chat/showsTime'
import { dateToStr, strToDate } from '@/script/dates'
import { asText, is } from '@/script/loose'
import type { ConsultationMessage } from '@/script/rows/clinic'
import { renderTimeLong } from '@/script/serverDates'
import type { ChatMessage } from '@/shell/chatTypes'

export interface Line {
  /** The text, or the address or local path of a picture. */
  content: string
  isPicture: boolean
  own: boolean
  /** "yyyy-MM-dd hh:mm" */
  time: string
  /** Only for messages of the doctor that the service hasn't returned yet. */
  state?: 'sending' | 'sent' | 'unsent'
  /** Only for a picture that the service hasn't returned yet. */
  message?: ChatMessage
}

export function lineOf({ NeiRong, NeiRongLX, YiShengHFBZ, CaoZuoSJ }: ConsultationMessage): Line {
  const content = asText(NeiRong)
  return {
    content,
    isPicture: is(NeiRongLX, 2) && /^https?:\/\//i.test(content),
    own: is(YiShengHFBZ, 1),
    time: asText(renderTimeLong(asText(CaoZuoSJ)))
  }
}

export const pictureLine = (message: ChatMessage): Line => ({
  content: message.content.imageUrl!,
  isPicture: true,
  own: true,
  time: dateToStr(new Date(message.sentTime), 'yyyy-MM-dd hh:mm'),
  state: message.sentStatus ? (message.sentStatus === 'SENDING' ? 'sending' : 'unsent') : 'sent',
  message
})

export const isUnsent = ({ message }: Line) => !!message?.sentStatus

/** The time to show above a message that follows a pause of more than five minutes. */
export const checkTime = (line: Line, before: Line | undefined) =>
  showsTime(strToDate(line.time), before?.time ? strToDate(before.time) : undefined, 5)
    ? line.time.replaceAll('-', '/')
    : ''
