import type { Branch } from '../../../src/script/rows/referral'
import { communityIds, profileOf } from '../../institutions'
import { defineActions, refuse } from '../../service'
import { refer } from '../../world/referral/cases'

const branch = (id: string): Branch => ({ FenYuanID: id, FenYuanMC: profileOf(id).name })

export default defineActions({
  'API_YiLianTGY.svc': {
    GetFenYuanLB: () => [{ FenYuanList: communityIds.map(branch) }]
  },

  'API_BingRenYW.svc': {
    /** A referral to a community, without a form. */
    XiaZhuanBL(form, { hospital, institution, user, now }) {
      if (!institution.inpatient(form.BingRenID)) refuse('未找到该患者')
      if (!communityIds.includes(form.SheQuID)) refuse('未找到该社区')
      refer(hospital.world, { from: institution.id, to: form.SheQuID, doctor: user.name, made: now, form })
    }
  }
})
