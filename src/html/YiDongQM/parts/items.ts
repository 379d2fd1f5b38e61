import { equals } from '@/script/serviceValue'
import type { SignatureItem, SignatureListAnswer } from '@/script/rows/signatures'
import { formatServerDate } from '@/script/serverDates'

/** The service sends a list with its total, but when asked for one id, maybe only the list. */
export const itemsOf = (answer: SignatureListAnswer | SignatureItem[]): SignatureItem[] =>
  Array.isArray(answer) ? answer : (answer.QianMingList ?? [])

/** Whether an item still has the text and the state that the user has read. Lists may leave out the text. */
export const isUnchanged = (readItem: SignatureItem, currentItem?: SignatureItem) =>
  !!currentItem &&
  equals(readItem.YuanWenSJ, '', currentItem.YuanWenSJ) &&
  equals(currentItem.QianMingZT, 2) === equals(readItem.QianMingZT, 2)

export const formatTimeWithSeconds = (time: string | null) => formatServerDate(time, 'yyyy-MM-dd hh:mm:ss')
