import { addDays, dayText } from '../../dates'
import { defaultHospitalId } from '../../institutions'
import { memoize } from '../../memoize'
import type { World } from '..'
import type { BedApplication, AdmissionDecision } from '../admission/bedApplications'

/** An inpatient's case, referred up to a hospital or down to a community. A patient has at most one of each. */
export interface ReferralCase {
  id: string
  /** The hospital where the patient is. */
  hospitalId: string
  receiverId: string
  doctorName: string
  createdAt: Date
  /** The form as it was sent; `ZhenDuan` tells the direction. */
  form: Record<string, string | undefined>
  isDeleted?: boolean
  review?: AdmissionDecision
  /** The application for a bed that belongs to the review. */
  application?: BedApplication
}

/** Position among the inpatients, receiving institution, and days since. The last two have been reviewed. */
const sampleReferrals = [
  [2, '9101', 0.2],
  [0, '0009', 0.9],
  [47, '9101', 1.3],
  [90, '9102', 2],
  [223, '9101', 2.4]
] as const

const storedCasesOf = memoize((world: World) => {
  const { inpatients, worldStart, name } = world.institution(defaultHospitalId)
  return sampleReferrals.toReversed().map(([patientIndex, receiverId, daysAgo], index): ReferralCase => {
    const patient = inpatients[patientIndex]
    const createdAt = new Date(
      Math.max(addDays(worldStart, -daysAgo).getTime(), patient.admittedAt.getTime())
    )
    const isUpward = receiverId === '0009'
    const form = {
      BingRenID: patient.id,
      BingRenXM: patient.name,
      ZhuYuanKSID: patient.department.id,
      ZhuYuanKSMC: patient.department.name,
      ZhenDuan: isUpward ? '(上转病历)' : '(下转病历)',
      NianLing: patient.age,
      DianHuaHao: patient.phone,
      ShenFenZhen: patient.identity,
      ZhuanSongYY: name,
      ZhuanSongYS: patient.doctor.name,
      ZhuanSongDH: patient.doctor.deskPhone,
      ZhuanSongGJ: isUpward ? '1' : '2',
      ZhuanSongPG: isUpward ? '途中需心电监护' : '生命体征平稳',
      ZhuanSongMS: isUpward ? '病情复杂，转上级医院进一步诊治。' : '病情稳定，转社区继续治疗和康复。',
      QiWangZYSJ: dayText(addDays(createdAt, 3)),
      JieZhenKS: isUpward ? patient.department.name : '全科医学科',
      ChuBuZD: patient.problems.map(({ illness }) => illness).join('，'),
      BingRenZS: patient.complaint
    }
    const review =
      index < 2
        ? { isConfirmed: true, decidedBy: '何小满', decidedAt: createdAt, bed: '', remark: '' }
        : undefined
    return {
      id: caseIdAt(index),
      hospitalId: defaultHospitalId,
      receiverId,
      doctorName: patient.doctor.name,
      createdAt,
      form,
      review
    }
  })
})

const caseIdAt = (index: number) => `ZZ${101 + index}`

/** The newest first. */
export const referralCasesOf = (world: World) =>
  storedCasesOf(world)
    .filter(item => !item.isDeleted)
    .toReversed()

/** Other hospitals give the same ids to other people, so the name must match too. */
export const findReferralCase = (world: World, { BingRenID, BingRenXM, ZhenDuan }: ReferralCase['form']) =>
  referralCasesOf(world).find(
    ({ form }) => form.BingRenID === BingRenID && form.BingRenXM === BingRenXM && form.ZhenDuan === ZhenDuan
  )

/** A form sent again takes the place of the earlier one. */
export function addReferralCase(world: World, referral: Omit<ReferralCase, 'id'>) {
  const earlierCase = findReferralCase(world, referral.form)
  if (earlierCase) earlierCase.isDeleted = true
  storedCasesOf(world).push({ ...referral, id: caseIdAt(storedCasesOf(world).length) })
}

/** A review sends an application and its confirmation in two requests, and either may arrive first. */
export function linkApplication(world: World, application: BedApplication) {
  const { HuanZheID, XingMing } = application.patient
  const referral = referralCasesOf(world).find(
    ({ form, application }) => !application && form.BingRenID === HuanZheID && form.BingRenXM === XingMing
  )
  if (!referral) return
  referral.application = application
  Object.assign(application, { departmentName: referral.form.JieZhenKS ?? '', decision: referral.review })
}

export function reviewCase(referral: ReferralCase, decision: AdmissionDecision) {
  referral.review = decision
  if (referral.application) referral.application.decision = decision
}
