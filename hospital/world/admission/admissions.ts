import { addDays, atHour } from '../../dates'
import { plainHospital, profileOf } from '../../institutions'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { World } from '..'
import { hasWard } from '../departments'
import type { Staff } from '../staff'
import { sampleOrders, type Order } from '../alliance/orders'

/** An application for a bed at `hospital`, from the day it is made to the end of the stay. */
export interface Admission extends Order {
  id: string
  /** Lists keep referrals apart from plain applications. */
  isReferral: boolean
  day: Date
  ward: string
  department: string
  departmentId: string
  caseRecord: string
  /** Text of a sample's case record, which is made when the application is first opened. */
  course?: string
  isCancelled?: boolean
  decision?: Decision
  /** The applicant has looked at the decision. */
  isSeen?: boolean
  /** Id of the stay at the hospital, if the patient has been admitted. */
  stayId?: string
  /** For a bed in the doctor's own hospital: who has booked it, and with which wishes. */
  inHouse?: { by: Staff } & Record<'JiZhenBZ' | 'RiJianBF' | 'VIPBF' | 'QiangZhiZF', string>
}

export interface Decision {
  isConfirmed: boolean
  by: string
  at: Date
  bed: string
  remark: string
}

const complaints = [
  ['心血管内科', '冠心病，不稳定型心绞痛'],
  ['心血管内科', '高血压3级，血压控制不佳'],
  ['呼吸与危重症医学科', '社区获得性肺炎'],
  ['消化内科', '消化性溃疡'],
  ['神经内科', '短暂性脑缺血发作'],
  ['内分泌科', '2型糖尿病，血糖控制不佳']
]
const refusals = ['本周床位已满，建议一周后再申请。', '暂无住院指征，建议先到专科门诊就诊。']

const all = oncePer((world: World) => {
  const random = new Random('admissions')
  const { began } = world.institution(plainHospital)
  const referrals = sampleOrders(world, 'referrals', 8, 1).filter(({ made }) => made > addDays(began, -7))
  const orders = [...sampleOrders(world, 'admissions', 14), ...referrals]
  return orders.map((order, position): Admission => {
    const isReferral = referrals.includes(order)
    const host = world.institution(order.hospital)
    const stay = host.inpatients.find(({ identity }) => identity === order.patient.ShenFenZH)
    const [field, diagnosis] = stay
      ? [stay.department.name, stay.problems[0].illness]
      : random.pick(complaints)
    const department = host.departments.filter(hasWard).find(({ name }) => name === field)!
    const departmentHead = host.staff.find(person => person.department === department)!.name
    const hasWaited = order.made < addDays(began, -3)
    const admission: Admission = {
      ...order,
      id: String(7001 + position),
      isReferral,
      diagnosis,
      day: atHour(addDays(order.made, 5), 0),
      ward: department.ward.name,
      department: department.name,
      departmentId: department.id,
      caseRecord: '',
      course: position % 2 ? undefined : '症状反复，社区门诊用药两周效果不佳，建议住院进一步诊治。',
      isCancelled: hasWaited && !stay && !isReferral && position % 6 === 0,
      isSeen: true,
      stayId: stay?.id
    }
    if (hasWaited && !admission.isCancelled) {
      const isConfirmed = !!stay || position % 5 !== 0
      admission.decision = {
        isConfirmed,
        by: departmentHead,
        at: addDays(order.made, 0.1),
        bed: isConfirmed ? String(random.whole(1, department.ward.beds)) : '',
        remark: isConfirmed ? '' : random.pick(refusals)
      }
    }
    const turn = referrals.filter(({ home }) => home === order.home).indexOf(order)
    return isReferral && turn % 2 ? sentToCommunity(admission, departmentHead) : admission
  })
})

/** Reverses a referral: the hospital refers the patient to the community. */
const sentToCommunity = (admission: Admission, doctor: string): Admission => ({
  ...admission,
  home: admission.hospital,
  hospital: admission.home,
  applicant: profileOf(admission.hospital).name,
  doctor,
  decision: admission.decision && { ...admission.decision, by: admission.doctor },
  ward: '',
  department: '全科医学科',
  departmentId: ''
})

/** The newest first. */
export const admissions = (world: World) => all(world).toReversed()

export function addApplication(world: World, wish: Omit<Admission, 'id'>): Admission {
  const admission = { ...wish, id: String(7001 + all(world).length) }
  all(world).push(admission)
  return admission
}

/** A patient whose bed is confirmed is admitted on the day after the planned one, and stays for a week. */
export function admissionStatus({ isCancelled, decision, day }: Admission, now: Date) {
  if (isCancelled) return '已取消'
  if (!decision) return '已预约'
  if (!decision.isConfirmed) return '已拒绝'
  const start = day > decision.at ? day : decision.at
  if (now > addDays(start, 8)) return '已出院'
  return now > addDays(start, 1) ? '已入院' : '已确认'
}
