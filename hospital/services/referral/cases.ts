import type { SavedReferral } from '../../../src/script/rows/referral'
import { serverDate } from '../../dates'
import { institutionProfileOf } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { institutionIdFor } from '../../world/alliance/communities'
import {
  findReferralCase,
  addReferralCase,
  referralCasesOf,
  type ReferralCase
} from '../../world/referral/cases'

const ownCasesOf = ({ hospital, user }: Context) =>
  referralCasesOf(hospital.world).filter(({ hospitalId, receiverId }) =>
    [hospitalId, receiverId].includes(institutionIdFor(user))
  )

export default defineActions({
  'API_BingRenYW.svc': {
    GetZhuanZhenD(params, { hospital }) {
      const referral = findReferralCase(hospital.world, params)
      return referral && toSavedReferral(referral)
    },

    ShangXiaZhuanBL(form, { hospital, institution, user, now }) {
      if (!institution.findPatient(form.BingRenID)) refuse('未找到该患者')
      addReferralCase(hospital.world, {
        hospitalId: institution.id,
        receiverId: form.SheQuID,
        doctorName: user.name,
        createdAt: now,
        form
      })
    },

    GetXiaZhuanBLLB: (_, context) =>
      ownCasesOf(context).map(({ id, hospitalId, doctorName, createdAt, form, review }) => ({
        ID: id,
        BingRenID: form.BingRenID,
        BingRenXM: form.BingRenXM,
        ZhuYuanKSMC: form.ZhuYuanKSMC ?? null,
        GongXiangSJ: serverDate(createdAt),
        YiYuanMC: institutionProfileOf(hospitalId).name,
        HospitalID: hospitalId,
        YiYuanYSXM: doctorName,
        ZhenDuan: form.ZhenDuan,
        ShiFouSH: review ? 1 : null
      })),

    CancelXiaZhuanBL({ XiaZhuanBLID }, context) {
      if (context.user.communityId) refuse('社区医生不能删除转诊病历')
      const referral = ownCasesOf(context).find(({ id }) => id === XiaZhuanBLID) ?? refuse('未找到该病历')
      referral.isDeleted = true
    }
  }
})

function toSavedReferral({ id, form }: ReferralCase): SavedReferral {
  const fieldGroupText = (fieldNames: string) =>
    fieldNames.split(' ').some(field => form[field]) ? JSON.stringify(form, fieldNames.split(' ')) : null
  return {
    ID: id,
    BingRenXM: form.BingRenXM,
    ZhuYuanKSID: form.ZhuYuanKSID,
    ZhuYuanKSMC: form.ZhuYuanKSMC ?? null,
    BingRenXX: fieldGroupText(
      'NianLing DianHuaHao ShenFenZhen JuZhuDZ JiaShuXM JiaShuDH GongZuoDW ShiMinKa YiBaoKH'
    ),
    ZhuanSongXX: fieldGroupText(
      'ZhuanSongYY ZhuanSongPG ZhuanSongGJ ZhuanSongYS ZhuanSongDH ZhuanSongMS QiWangZYSJ'
    ),
    JieZhenXX: fieldGroupText('JieZhenKS JieZhenLX'),
    BingQingGK: fieldGroupText('ChuBuZD BingQingMS BingRenZS BingRenTZ JianChaJY')
  }
}
