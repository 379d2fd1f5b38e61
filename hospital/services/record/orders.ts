import type { InpatientOrder } from '../../../src/script/rows/orders'
import { withEncryptedFields } from '../../ciphers'
import { defineActions } from '../../service'
import { toOrderRows } from '../../world/record/orders'

const PAGE_SIZE = 30

/** The page after the order `previousOrderId`. Each row holds the page's last id, which the next request sends. */
function pageOf(orders: InpatientOrder[], previousOrderId: string | number) {
  const startIndex = orders.findIndex(({ YiZhuID }) => YiZhuID === previousOrderId) + 1
  const page = orders.slice(startIndex, startIndex + PAGE_SIZE)
  return page.map(order => ({ ...order, ZuiXiaoYZID: page.at(-1)!.YiZhuID }))
}

export default defineActions({
  'API_BingRenYW.svc': {
    /** Without `ChangQiYZBZ`, long-term and temporary orders come. */
    GetYiZhuXX({ BingRenID, ChangQiYZBZ, ZuiXiaoYZID }, { institution, now, user }) {
      const patient = institution.findPatient(BingRenID)
      if (!patient) return []
      const longTermFlags = ChangQiYZBZ === undefined ? [true, false] : [Number(ChangQiYZBZ) === 1]
      const orders = longTermFlags.flatMap(isLongTerm => toOrderRows(patient, now, isLongTerm))
      return pageOf(orders, ZuiXiaoYZID).map(row =>
        withEncryptedFields(user.hospitalId, row, 'BingRenID', 'KaiZhuYSXM', 'YiZhuID', 'YiZhuMC', 'YiZhuZH')
      )
    }
  }
})
