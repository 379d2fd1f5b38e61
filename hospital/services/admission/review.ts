import type { AdmissionReviewRow } from '../../../src/script/rows/admission'
import { serverDate } from '../../dates'
import { defineActions, refuse, type Context } from '../../service'
import { bedApplicationsOf, type BedApplication } from '../../world/admission/bedApplications'
import { institutionIdFor } from '../../world/alliance/communities'
import { parseOptionalDay } from '../../world/alliance/orders'
import { referralCasesOf, reviewCase } from '../../world/referral/cases'

const pageSize = 10

/** What was sent to the user's institution: referrals for `LeiXing` "2", else applications. */
const receivedApplications = (LeiXing: unknown, { hospital, user }: Context) =>
  bedApplicationsOf(hospital.world).filter(
    one =>
      one.receiverId === institutionIdFor(user) && !one.isCancelled && one.isReferral === (LeiXing === '2')
  )

const stateCodeOf = ({ decision }: BedApplication) => (decision ? (decision.isConfirmed ? 2 : 4) : 1)

export default defineActions({
  'API_RuYuanSQ.svc': {
    GetRuYuanSHList({ ShenHeDZ, GuanJianZi, DangQianYe, LeiXing }, context) {
      const matchingApplications = receivedApplications(LeiXing, context)
        .filter(one => stateCodeOf(one) === Number(ShenHeDZ))
        .filter(({ patient }) => `${patient.XingMing} ${patient.ShouJiHao}`.includes(GuanJianZi))
      return matchingApplications
        .slice((DangQianYe - 1) * pageSize, DangQianYe * pageSize)
        .map(one => ({ ...toReviewRow(one), ZongRenShu: matchingApplications.length }))
    },

    GetRuYuanSHXQ: ({ RuYuanSQID, LeiXing }, context) =>
      receivedApplications(LeiXing, context)
        .filter(({ id }) => id === RuYuanSQID)
        .map(toReviewRow),

    /** `RuYuanSQID` is the id of an application or of a referred case. */
    SaveRuYuanSH(params, context) {
      const { RuYuanSQID, RuYuanKS = '', RuYuanKSID = '', CaoZuoRen: reviewerName, ChuangWei: bed } = params
      const isConfirmed = params.ShenHeDZ === '2'
      const decision = {
        isConfirmed,
        decidedBy: reviewerName,
        decidedAt: context.now,
        bed,
        remark: params.JuJueYY
      }
      const referredCase = referralCasesOf(context.hospital.world).find(({ id }) => id === RuYuanSQID)
      if (referredCase?.review) return refuse('该转诊已审核')
      if (referredCase) return reviewCase(referredCase, decision)

      const application = receivedApplications(params.LeiXing, context).find(({ id }) => id === RuYuanSQID)
      if (!application) return refuse('该申请不存在或已取消')
      if (application.decision) refuse('该申请已审核')
      const { departments } = context.institution
      Object.assign(application, {
        decision,
        departmentName: RuYuanKS,
        departmentId: RuYuanKSID,
        wardName: departments.find(({ id }) => id === RuYuanKSID)?.ward?.name ?? application.wardName,
        day: parseOptionalDay(params.YuYueZYSJ) ?? application.day,
        isSeen: false
      })
    }
  }
})

const toReviewRow = ({ patient, decision, ...application }: BedApplication): AdmissionReviewRow => ({
  RuYuanSQID: application.id,
  RuYuanSQDH: `RY26${application.id}`,
  XingMing: patient.XingMing,
  XingBie: patient.XingBie,
  NianLing: patient.NianLing,
  ShouJiHao: patient.ShouJiHao,
  ShenFenZH: patient.ShenFenZH,
  JiaTingZZ: patient.JiaTingDZ,
  LinChuangZD: application.diagnosis,
  ShenQingSQ: application.applyingInstitutionName,
  ShenQingYY: application.applyingInstitutionName,
  ShenQingYS: application.doctorName,
  ShenQingSJ: serverDate(application.createdAt),
  RuYuanKS: application.departmentName,
  RuYuanKSID: application.departmentId,
  ChuangWei: decision?.bed ?? null,
  YuYueZYSJ: serverDate(application.day),
  JuJueYY: decision?.remark ?? null,
  YiYuanCZR: decision?.decidedBy ?? null,
  YiYuanCZRSJ: decision ? serverDate(decision.decidedAt) : null
})
