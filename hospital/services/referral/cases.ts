import type { SavedReferral } from '../../../src/script/rows/referral'
import { serverDate } from '../../dates'
import { profileOf } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { clinicIdFor } from '../../world/alliance/communities'
import { caseOf, refer, referralCases, type ReferralCase } from '../../world/referral/cases'

const ownCases = ({ hospital, user }: Context) =>
  referralCases(hospital.world).filter(({ from, to }) => [from, to].includes(clinicIdFor(user)))

export default defineActions({
  'API_BingRenYW.svc': {
    GetZhuanZhenD(params, { hospital }) {
      const referral = caseOf(hospital.world, params)
      return referral && saved(referral)
    },

    ShangXiaZhuanBL(form, { hospital, institution, user, now }) {
      if (!institution.inpatient(form.BingRenID)) refuse('未找到该患者')
      refer(hospital.world, { from: institution.id, to: form.SheQuID, doctor: user.name, made: now, form })
    },

    GetXiaZhuanBLLB: (_, context) =>
      ownCases(context).map(({ id, from, doctor, made, form, review }) => ({
        ID: id,
        BingRenID: form.BingRenID,
        BingRenXM: form.BingRenXM,
        ZhuYuanKSMC: form.ZhuYuanKSMC ?? null,
        GongXiangSJ: serverDate(made),
        YiYuanMC: profileOf(from).name,
        HospitalID: from,
        YiYuanYSXM: doctor,
        ZhenDuan: form.ZhenDuan,
        ShiFouSH: review ? 1 : null
      })),

    CancelXiaZhuanBL({ XiaZhuanBLID }, context) {
      if (context.user.community) refuse('社区医生不能删除转诊病历')
      const referral = ownCases(context).find(({ id }) => id === XiaZhuanBLID) ?? refuse('未找到该病历')
      referral.isDeleted = true
    }
  }
})

function saved({ id, form }: ReferralCase): SavedReferral {
  const group = (fields: string) =>
    fields.split(' ').some(field => form[field]) ? JSON.stringify(form, fields.split(' ')) : null
  return {
    ID: id,
    BingRenXM: form.BingRenXM,
    ZhuYuanKSID: form.ZhuYuanKSID,
    ZhuYuanKSMC: form.ZhuYuanKSMC ?? null,
    BingRenXX: group('NianLing DianHuaHao ShenFenZhen JuZhuDZ JiaShuXM JiaShuDH GongZuoDW ShiMinKa YiBaoKH'),
    ZhuanSongXX: group('ZhuanSongYY ZhuanSongPG ZhuanSongGJ ZhuanSongYS ZhuanSongDH ZhuanSongMS QiWangZYSJ'),
    JieZhenXX: group('JieZhenKS JieZhenLX'),
    BingQingGK: group('ChuBuZD BingQingMS BingRenZS BingRenTZ JianChaJY')
  }
}
