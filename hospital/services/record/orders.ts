import type { InpatientOrder } from '../../../src/script/rows/orders'
import { encryptFor } from '../../ciphers'
import { defineActions } from '../../service'
import { orderRows } from '../../world/record/orders'

const PAGE = 30

/** The page after the order `after`. Each row holds the page's last id, which the next request sends. */
function pageOf(orders: InpatientOrder[], after: string | number) {
  const start = orders.findIndex(({ YiZhuID }) => YiZhuID === after) + 1
  const page = orders.slice(start, start + PAGE)
  return page.map(order => ({ ...order, ZuiXiaoYZID: page.at(-1)!.YiZhuID }))
}

export default defineActions({
  'API_BingRenYW.svc': {
    /** Without `ChangQiYZBZ`, long-term and temporary orders come. A request without `HospitalID` gets pages. */
    GetYiZhuXX({ BingRenID, ChangQiYZBZ, ZuiXiaoYZID, HospitalID }, { institution, now, user }) {
      const patient = institution.inpatient(BingRenID)
      if (!patient) return []
      const terms = ChangQiYZBZ === undefined ? [true, false] : [Number(ChangQiYZBZ) === 1]
      const orders = terms.flatMap(isLongTerm => orderRows(patient, now, isLongTerm))
      return (HospitalID === undefined ? pageOf(orders, ZuiXiaoYZID) : orders).map(row =>
        encryptFor(user.hospital, row, 'BingRenID', 'KaiZhuYSXM', 'YiZhuID', 'YiZhuMC', 'YiZhuZH')
      )
    }
  }
})
