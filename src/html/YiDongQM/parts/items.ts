import { is } from '@/script/loose'
import type { SignatureItem, SignaturePage } from '@/script/rows/signatures'
import { renderInstant } from '@/script/serverDates'

/** The service answers a page with its total, and for one id maybe the bare list. */
export const itemsOf = (answer: SignaturePage | SignatureItem[]): SignatureItem[] =>
  Array.isArray(answer) ? answer : (answer.QianMingList ?? [])

/** An item is still as it was read: it has the same text and state. */
export const isUnchanged = (read: SignatureItem, now?: SignatureItem) =>
  !!now && is(now.YuanWenSJ, read.YuanWenSJ) && is(now.QianMingZT, read.QianMingZT)

export const toTheSecond = (time: string | null) => renderInstant(time, 'yyyy-MM-dd hh:mm:ss')
