import { is } from '@/script/loose'
import type { SignatureItem, SignaturePage } from '@/script/rows/signatures'
import { renderInstant } from '@/script/serverDates'

/** The service sends a list with its total, but when asked for one id, maybe only the list. */
export const itemsOf = (answer: SignaturePage | SignatureItem[]): SignatureItem[] =>
  Array.isArray(answer) ? answer : (answer.QianMingList ?? [])

/** Whether an item still has the text and the state that the user has read. */
export const isUnchanged = (read: SignatureItem, current?: SignatureItem) =>
  !!current && is(current.YuanWenSJ, read.YuanWenSJ) && is(current.QianMingZT, read.QianMingZT)

export const toTheSecond = (time: string | null) => renderInstant(time, 'yyyy-MM-dd hh:mm:ss')
