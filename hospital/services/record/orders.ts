import { encryptFor } from '../../ciphers'
import { defineActions } from '../../service'
import { orderRows } from '../../world/record/orders'

export default defineActions({
  'API_BingRenYW.svc': {
    /** Asked for no term, it answers both. */
    GetYiZhuXX({ BingRenID, ChangQiYZBZ }, { institution, now, user }) {
      const patient = institution.inpatient(BingRenID)
      if (!patient) return []
      const terms = ChangQiYZBZ === undefined ? [true, false] : [Number(ChangQiYZBZ) === 1]
      return terms
        .flatMap(isLongTerm => orderRows(patient, now, isLongTerm))
        .map(row =>
          encryptFor(user.hospital, row, 'BingRenID', 'KaiZhuYSXM', 'YiZhuID', 'YiZhuMC', 'YiZhuZH')
        )
    }
  }
})
