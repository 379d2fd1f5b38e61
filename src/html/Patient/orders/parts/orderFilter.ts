import { groupMark, isOfCategory, isSameGroup, stopStateOf, type GroupMark } from '@/kit/record/orders'
import type { InpatientOrder } from '@/script/rows/orders'

export const terms = ['长期', '临时'] as const
export type Term = (typeof terms)[number]

/** The chosen categories and stop states. */
export interface TypeFilter {
  yaoPinZl: string[]
  yiTingWt: string[]
}

export const allTypes: Readonly<TypeFilter> = { yaoPinZl: ['药品', '诊疗'], yiTingWt: ['未停', '已停'] }

export interface OrderEntry {
  order: InpatientOrder
  mark: GroupMark
  showsStop: boolean
}

const passes = (order: InpatientOrder, { yaoPinZl, yiTingWt }: TypeFilter) =>
  yaoPinZl.some(category => isOfCategory(order, category)) && yiTingWt.includes(stopStateOf(order))

/** What to draw when the orders have just loaded. */
export const firstDrawing = (orders: InpatientOrder[], term: Term, filter: TypeFilter): OrderEntry[] =>
  orders.flatMap((order, position) =>
    passes(order, filter) ? { order, mark: groupMark(orders, position), showsStop: term === '长期' } : []
  )

/** What to draw after a change of the filter. Only orders that passed the `first` filter have brackets. */
export const redrawing = (orders: InpatientOrder[], first: TypeFilter, filter: TypeFilter): OrderEntry[] =>
  orders.flatMap((order, position) => {
    const mark = passes(order, first) ? markByCategory(orders, position) : undefined
    return passes(order, filter) ? { order, mark, showsStop: true } : []
  })

/** A filter may hide half of a mixed group, so its bracket ends where the category changes. */
function markByCategory(orders: InpatientOrder[], position: number): GroupMark {
  const [before, order, after] = [orders[position - 1], orders[position], orders[position + 1]]
  if (before?.YiZhuLB !== order.YiZhuLB && isSameGroup(order, after)) return 'top'
  if (after?.YiZhuLB !== order.YiZhuLB && isSameGroup(order, before)) return 'bottom'
  return groupMark(orders, position)
}
