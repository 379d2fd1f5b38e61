import { addDays, dayText } from '../../dates'
import { plainHospital } from '../../institutions'
import { oncePer } from '../../oncePer'
import type { World } from '..'
import type { Admission, Decision } from '../admission/admissions'

/** An inpatient's case, referred up to a hospital or down to a community. A patient has at most one of each. */
export interface ReferralCase {
  id: string
  /** The hospital where the patient is. */
  from: string
  to: string
  doctor: string
  made: Date
  /** The form as it was sent; `ZhenDuan` tells the direction. */
  form: Record<string, string | undefined>
  isDeleted?: boolean
  review?: Decision
  /** The application for a bed that belongs to the review. */
  application?: Admission
}

/** Position among the inpatients, receiving institution, and days since. The last two have been reviewed. */
const samples = [
  [2, '9101', 0.2],
  [0, '0009', 0.9],
  [47, '9101', 1.3],
  [90, '9102', 2],
  [223, '9101', 2.4]
] as const

const all = oncePer((world: World) => {
  const { inpatients, began, name } = world.institution(plainHospital)
  return samples.toReversed().map(([bed, to, days], position): ReferralCase => {
    const patient = inpatients[bed]
    const made = new Date(Math.max(addDays(began, -days).getTime(), patient.admitted.getTime()))
    const isUp = to === '0009'
    const form = {
      BingRenID: patient.id,
      BingRenXM: patient.name,
      ZhuYuanKSID: patient.department.id,
      ZhuYuanKSMC: patient.department.name,
      ZhenDuan: isUp ? '(上转病历)' : '(下转病历)',
      NianLing: patient.age,
      DianHuaHao: patient.phone,
      ShenFenZhen: patient.identity,
      ZhuanSongYY: name,
      ZhuanSongYS: patient.doctor.name,
      ZhuanSongDH: patient.doctor.deskPhone,
      ZhuanSongGJ: isUp ? '1' : '2',
      ZhuanSongPG: isUp ? '途中需心电监护' : '生命体征平稳',
      ZhuanSongMS: isUp ? '病情复杂，转上级医院进一步诊治。' : '病情稳定，转社区继续治疗和康复。',
      QiWangZYSJ: dayText(addDays(made, 3)),
      JieZhenKS: isUp ? patient.department.name : '全科医学科',
      ChuBuZD: patient.problems.map(({ illness }) => illness).join('，'),
      BingRenZS: patient.complaint
    }
    const review =
      position < 2 ? { isConfirmed: true, by: '何小满', at: made, bed: '', remark: '' } : undefined
    return { id: idAt(position), from: plainHospital, to, doctor: patient.doctor.name, made, form, review }
  })
})

const idAt = (position: number) => `ZZ${101 + position}`

/** The newest first. */
export const referralCases = (world: World) =>
  all(world)
    .filter(one => !one.isDeleted)
    .toReversed()

/** Other hospitals give the same ids to other people, so the name must match too. */
export const caseOf = (world: World, { BingRenID, BingRenXM, ZhenDuan }: ReferralCase['form']) =>
  referralCases(world).find(
    ({ form }) => form.BingRenID === BingRenID && form.BingRenXM === BingRenXM && form.ZhenDuan === ZhenDuan
  )

/** A form sent again takes the place of the earlier one. */
export function refer(world: World, referral: Omit<ReferralCase, 'id'>) {
  const earlier = caseOf(world, referral.form)
  if (earlier) earlier.isDeleted = true
  all(world).push({ ...referral, id: idAt(all(world).length) })
}

/** A review sends an application and its confirmation in two requests, and either may arrive first. */
export function linkApplication(world: World, application: Admission) {
  const { HuanZheID, XingMing } = application.patient
  const referral = referralCases(world).find(
    ({ form, application }) => !application && form.BingRenID === HuanZheID && form.BingRenXM === XingMing
  )
  if (!referral) return
  referral.application = application
  Object.assign(application, { department: referral.form.JieZhenKS ?? '', decision: referral.review })
}

export function reviewCase(referral: ReferralCase, decision: Decision) {
  referral.review = decision
  if (referral.application) referral.application.decision = decision
}
