import {
  bracketPartOf,
  passesCategoryFilter,
  hasStopState,
  isSameGroup,
  type BracketPart
} from '@/kit/record/orders'
import type { InpatientOrder } from '@/script/rows/orders'

export const orderTerms = ['长期', '临时'] as const
export type OrderTerm = (typeof orderTerms)[number]

/** The chosen categories and stop states. */
export interface OrderFilter {
  yaoPinZl: string[]
  yiTingWt: string[]
}

export const allFilterOptions: Readonly<OrderFilter> = {
  yaoPinZl: ['药品', '诊疗'],
  yiTingWt: ['未停', '已停']
}

export interface OrderEntry {
  order: InpatientOrder
  mark?: BracketPart
  showsStop?: boolean
}

const passesFilter = (order: InpatientOrder, { yaoPinZl, yiTingWt }: OrderFilter) =>
  yaoPinZl.some(category => passesCategoryFilter(order, category)) &&
  yiTingWt.some(stopState => hasStopState(order, stopState))

/** What to draw until the filter changes. */
export const toInitialEntries = (
  orders: InpatientOrder[],
  term: OrderTerm,
  filter: OrderFilter
): OrderEntry[] =>
  orders.flatMap((order, index) =>
    passesFilter(order, filter)
      ? { order, mark: bracketPartOf(orders, index), showsStop: term === '长期' }
      : []
  )

/** What to draw after a change of the filter. Only orders that pass `initialFilter` have brackets. */
export const toFilteredEntries = (
  orders: InpatientOrder[],
  initialFilter: OrderFilter,
  filter: OrderFilter
): OrderEntry[] =>
  orders.flatMap((order, index) => {
    const mark = passesFilter(order, initialFilter) ? markWithinCategory(orders, index) : undefined
    return passesFilter(order, filter) ? { order, mark, showsStop: true } : []
  })

/** A filter may hide half of a mixed group, so its bracket ends where the category changes. */
function markWithinCategory(orders: InpatientOrder[], index: number): BracketPart {
  const [previousOrder, order, nextOrder] = [orders[index - 1], orders[index], orders[index + 1]]
  if (previousOrder?.YiZhuLB !== order.YiZhuLB && isSameGroup(order, nextOrder)) return 'top'
  if (nextOrder?.YiZhuLB !== order.YiZhuLB && isSameGroup(order, previousOrder)) return 'bottom'
  return bracketPartOf(orders, index)
}
