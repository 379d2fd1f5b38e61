import { bracketPartOf, hasStopState, passesCategoryFilter } from '@/kit/record/orders'
import type { InpatientOrder } from '@/script/rows/orders'

/** In both lists, the last entry includes the other two. */
export const categories = ['药品', '诊疗', '药品诊疗'] as const
export const stopStates = ['未停', '已停', '未/已停'] as const

export interface OrderFilter {
  category: (typeof categories)[number]
  stopState: (typeof stopStates)[number]
}

/** Long-term and temporary orders, each with the filter that it starts with. */
export const orderTerms: { title: string; ChangQiYZBZ: string; filter: OrderFilter }[] = [
  { title: '长期', ChangQiYZBZ: '1', filter: { category: '药品', stopState: '未停' } },
  { title: '临时', ChangQiYZBZ: '0', filter: { category: '药品', stopState: '已停' } }
]

const passesFilter = (order: InpatientOrder, { category, stopState }: OrderFilter) =>
  (category === '药品诊疗' || passesCategoryFilter(order, category)) &&
  (stopState === '未/已停' || hasStopState(order, stopState))

/** The orders that pass the filter. Hidden orders still count for the brackets. */
export const filterOrders = (orders: InpatientOrder[], filter: OrderFilter) =>
  orders.flatMap((order, index) =>
    passesFilter(order, filter) ? { ...order, mark: bracketPartOf(orders, index) } : []
  )
