import { addDays, atHour } from '../../dates'
import { defaultHospitalId, institutionProfileOf } from '../../institutions'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { World } from '..'
import { hasWard } from '../departments'
import type { Staff } from '../staff'
import { createSampleOrders, type AllianceOrder } from '../alliance/orders'

/** An application for a bed at `receiverId`, from the day it is made to the end of the stay. */
export interface BedApplication extends AllianceOrder {
  id: string
  /** Lists keep referrals apart from plain applications. */
  isReferral: boolean
  day: Date
  wardName: string
  departmentName: string
  departmentId: string
  caseRecordId: string
  /** Text of a sample's case record, which is made when the application is first opened. */
  sampleCaseText?: string
  isCancelled?: boolean
  decision?: AdmissionDecision
  /** The applicant has looked at the decision. */
  isSeen?: boolean
  /** Id of the stay at the hospital, if the patient has been admitted. */
  stayId?: string
  /** For a bed in the doctor's own hospital: who has booked it, and with which wishes. */
  inHouseBooking?: { bookedBy: Staff } & Record<'JiZhenBZ' | 'RiJianBF' | 'VIPBF' | 'QiangZhiZF', string>
}

export interface AdmissionDecision {
  isConfirmed: boolean
  decidedBy: string
  decidedAt: Date
  bed: string
  remark: string
}

const sampleDiagnoses = [
  ['心血管内科', '冠心病，不稳定型心绞痛'],
  ['心血管内科', '高血压3级，血压控制不佳'],
  ['呼吸与危重症医学科', '社区获得性肺炎'],
  ['消化内科', '消化性溃疡'],
  ['神经内科', '短暂性脑缺血发作'],
  ['内分泌科', '2型糖尿病，血糖控制不佳']
]
const refusalReasons = ['本周床位已满，建议一周后再申请。', '暂无住院指征，建议先到专科门诊就诊。']

const allBedApplicationsOf = memoize((world: World) => {
  const random = new Random('admissions')
  const { worldStart } = world.institution(defaultHospitalId)
  const referralOrders = createSampleOrders(world, 'referrals', 8, 1).filter(
    ({ createdAt }) => createdAt > addDays(worldStart, -7)
  )
  const orders = [...createSampleOrders(world, 'admissions', 14), ...referralOrders]
  return orders.map((order, position): BedApplication => {
    const isReferral = referralOrders.includes(order)
    const receivingInstitution = world.institution(order.receiverId)
    const stay = receivingInstitution.inpatients.find(({ identity }) => identity === order.patient.ShenFenZH)
    const [departmentName, diagnosis] = stay
      ? [stay.department.name, stay.problems[0].illness]
      : random.pick(sampleDiagnoses)
    const department = receivingInstitution.departments
      .filter(hasWard)
      .find(({ name }) => name === departmentName)!
    const departmentHeadName = receivingInstitution.staff.find(
      person => person.department === department
    )!.name
    const hasWaited = order.createdAt < addDays(worldStart, -3)
    const application: BedApplication = {
      ...order,
      id: String(7001 + position),
      isReferral,
      diagnosis,
      day: atHour(addDays(order.createdAt, 5), 0),
      wardName: department.ward.name,
      departmentName: department.name,
      departmentId: department.id,
      caseRecordId: '',
      sampleCaseText: position % 2 ? undefined : '症状反复，社区门诊用药两周效果不佳，建议住院进一步诊治。',
      isCancelled: hasWaited && !stay && !isReferral && position % 6 === 0,
      isSeen: true,
      stayId: stay?.id
    }
    if (hasWaited && !application.isCancelled) {
      const isConfirmed = !!stay || position % 5 !== 0
      application.decision = {
        isConfirmed,
        decidedBy: departmentHeadName,
        decidedAt: addDays(order.createdAt, 0.1),
        bed: isConfirmed ? String(random.integer(1, department.ward.totalBedCount)) : '',
        remark: isConfirmed ? '' : random.pick(refusalReasons)
      }
    }
    const referralIndex = referralOrders.filter(({ senderId }) => senderId === order.senderId).indexOf(order)
    return isReferral && referralIndex % 2
      ? toCommunityReferral(application, departmentHeadName)
      : application
  })
})

/** Reverses a referral: the hospital refers the patient to the community. */
const toCommunityReferral = (application: BedApplication, doctorName: string): BedApplication => ({
  ...application,
  senderId: application.receiverId,
  receiverId: application.senderId,
  applyingInstitutionName: institutionProfileOf(application.receiverId).name,
  doctorName,
  decision: application.decision && { ...application.decision, decidedBy: application.doctorName },
  wardName: '',
  departmentName: '全科医学科',
  departmentId: ''
})

/** The newest first. */
export const bedApplicationsOf = (world: World) => allBedApplicationsOf(world).toReversed()

export function addBedApplication(world: World, application: Omit<BedApplication, 'id'>): BedApplication {
  const newApplication = { ...application, id: String(7001 + allBedApplicationsOf(world).length) }
  allBedApplicationsOf(world).push(newApplication)
  return newApplication
}

/** A patient whose bed is confirmed is admitted on the day after the planned one, and stays for a week. */
export function bedApplicationStatusOf({ isCancelled, decision, day }: BedApplication, now: Date) {
  if (isCancelled) return '已取消'
  if (!decision) return '已预约'
  if (!decision.isConfirmed) return '已拒绝'
  const stayStart = day > decision.decidedAt ? day : decision.decidedAt
  if (now > addDays(stayStart, 8)) return '已出院'
  return now > addDays(stayStart, 1) ? '已入院' : '已确认'
}
