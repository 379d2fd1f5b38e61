import type { InpatientOrder } from '@/script/rows/orders'
import { equals, type ServiceValue } from '@/script/serviceValue'

/** Orders come in parts, and the first order of each part says where the next one begins. */
export function createOrderParts() {
  let nextOrderId: ServiceValue
  return {
    /** The `ZuiXiaoYZID` to send for the next part. */
    nextOrderId: () => nextOrderId,
    /** Returns the orders to add to those of earlier parts. */
    read(orders: InpatientOrder[], partNumber: number): InpatientOrder[] {
      const sentOrderId = nextOrderId
      nextOrderId = orders[0]?.ZuiXiaoYZID
      if (partNumber === 1 || !equals(nextOrderId, sentOrderId)) return orders
      // The service sends all orders each time. Some may have changed since, so `useList` doesn't notice.
      nextOrderId = undefined
      return []
    }
  }
}
