import type { BranchHospital } from '../../../src/script/rows/referral'
import { communityIds, institutionProfileOf } from '../../institutions'
import { defineActions, refuse } from '../../service'
import { addReferralCase } from '../../world/referral/cases'

const toBranch = (id: string): BranchHospital => ({ FenYuanID: id, FenYuanMC: institutionProfileOf(id).name })

export default defineActions({
  'API_YiLianTGY.svc': {
    GetFenYuanLB: () => [{ FenYuanList: communityIds.map(toBranch) }]
  },

  'API_BingRenYW.svc': {
    /** A referral to a community that says nothing about the illness. */
    XiaZhuanBL(form, { hospital, institution, user, now }) {
      if (!institution.findPatient(form.BingRenID)) refuse('未找到该患者')
      if (!communityIds.includes(form.SheQuID)) refuse('未找到该社区')
      addReferralCase(hospital.world, {
        hospitalId: institution.id,
        receiverId: form.SheQuID,
        doctorName: user.name,
        createdAt: now,
        form
      })
    }
  }
})
