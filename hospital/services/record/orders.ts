import type { InpatientOrder } from '../../../src/script/rows/orders'
import { encryptFor } from '../../ciphers'
import { defineActions } from '../../service'
import { orderRows } from '../../world/record/orders'

const PAGE = 30

/** The orders behind the one that the page before has named; every row names the last of its page. */
function pageOf(orders: InpatientOrder[], after: string | number) {
  const start = orders.findIndex(({ YiZhuID }) => YiZhuID === after) + 1
  const page = orders.slice(start, start + PAGE)
  return page.map(order => ({ ...order, ZuiXiaoYZID: page.at(-1)!.YiZhuID }))
}

export default defineActions({
  'API_BingRenYW.svc': {
    /** Asked for no term, it answers both. The older request, which has no `HospitalID`, gets pages. */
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
