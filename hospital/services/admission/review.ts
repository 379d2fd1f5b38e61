import type { ReviewRow } from '../../../src/script/rows/admission'
import { serverDate } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { admissions, type Admission } from '../../world/admission/admissions'
import { clinicIdFor } from '../../world/alliance/communities'
import { dayOf } from '../../world/alliance/orders'
import { referralCases, reviewCase } from '../../world/referral/cases'

const pageSize = 10

/** What was sent to the user's institution: referrals for `LeiXing` "2", else applications. */
const received = (LeiXing: unknown, { hospital, user }: Context) =>
  admissions(hospital.world).filter(
    one => one.hospital === clinicIdFor(user) && !one.isCancelled && one.isReferral === (LeiXing === '2')
  )

const stateCodeOf = ({ decision }: Admission) => (decision ? (decision.isConfirmed ? 2 : 4) : 1)

export default defineActions({
  'API_RuYuanSQ.svc': {
    GetRuYuanSHList({ ShenHeDZ, GuanJianZi, DangQianYe, LeiXing }, context) {
      const found = received(LeiXing, context)
        .filter(one => stateCodeOf(one) === Number(ShenHeDZ))
        .filter(({ patient }) => `${patient.XingMing} ${patient.ShouJiHao}`.includes(GuanJianZi))
      return found
        .slice((DangQianYe - 1) * pageSize, DangQianYe * pageSize)
        .map(one => ({ ...reviewRow(one), ZongRenShu: found.length }))
    },

    GetRuYuanSHXQ: ({ RuYuanSQID, LeiXing }, context) =>
      received(LeiXing, context)
        .filter(({ id }) => id === RuYuanSQID)
        .map(reviewRow),

    /** `RuYuanSQID` is the id of an application or of a referred case. */
    SaveRuYuanSH(params, context) {
      const { RuYuanSQID, RuYuanKS = '', RuYuanKSID = '', CaoZuoRen: by, ChuangWei: bed } = params
      const isConfirmed = params.ShenHeDZ === '2'
      const decision = { isConfirmed, by, at: context.now, bed, remark: params.JuJueYY }
      const referred = referralCases(context.hospital.world).find(({ id }) => id === RuYuanSQID)
      if (referred?.review) return refuse('该转诊已审核')
      if (referred) return reviewCase(referred, decision)

      const admission = received(params.LeiXing, context).find(({ id }) => id === RuYuanSQID)
      if (!admission) return refuse('该申请不存在或已取消')
      if (admission.decision) refuse('该申请已审核')
      const { departments } = context.institution
      Object.assign(admission, {
        decision,
        department: RuYuanKS,
        departmentId: RuYuanKSID,
        ward: departments.find(({ id }) => id === RuYuanKSID)?.ward?.name ?? admission.ward,
        day: dayOf(params.YuYueZYSJ) ?? admission.day,
        isSeen: false
      })
    }
  }
})

const reviewRow = ({ patient, decision, ...admission }: Admission): ReviewRow => ({
  RuYuanSQID: admission.id,
  RuYuanSQDH: `RY26${admission.id}`,
  XingMing: patient.XingMing,
  XingBie: patient.XingBie,
  NianLing: patient.NianLing,
  ShouJiHao: patient.ShouJiHao,
  ShenFenZH: patient.ShenFenZH,
  JiaTingZZ: patient.JiaTingDZ,
  LinChuangZD: admission.diagnosis,
  ShenQingSQ: admission.applicant,
  ShenQingYY: admission.applicant,
  ShenQingYS: admission.doctor,
  ShenQingSJ: serverDate(admission.made),
  RuYuanKS: admission.department,
  RuYuanKSID: admission.departmentId,
  ChuangWei: decision?.bed ?? null,
  YuYueZYSJ: serverDate(admission.day),
  JuJueYY: decision?.remark ?? null,
  YiYuanCZR: decision?.by ?? null,
  YiYuanCZRSJ: decision ? serverDate(decision.at) : null
})
