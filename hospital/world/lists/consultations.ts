import { addDays } from '../../dates'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { Department } from '../departments'
import type { IllnessName } from '../illness'
import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { staysOf } from './discharged'

/** A ward asks another department to see a patient. */
export interface WardConsultation {
  patient: Inpatient
  invited: Department
  consultant: Staff
  isUrgent: boolean
  requested: Date
  /** May lie in the future. */
  completed: Date
}

/** The department that is consulted about an additional illness. */
const specialists: Partial<Record<IllnessName, string>> = {
  高血压病: '心血管内科',
  冠心病: '心血管内科',
  心房颤动: '心血管内科',
  '2型糖尿病': '内分泌科',
  慢性肾脏病3期: '肾内科',
  骨质疏松症: '康复医学科'
}

/** The latest first. */
export const consultationsOf = oncePer((institution: Institution): WardConsultation[] =>
  staysOf(institution)
    .flatMap(patient => consultationFor(patient, institution) ?? [])
    .sort((a, b) => b.requested.getTime() - a.requested.getTime())
)

function consultationFor(patient: Inpatient, { departments, staff, began }: Institution) {
  const random = new Random(`consultation ${patient.empi}`)
  const name = patient.problems.map(({ illness }) => specialists[illness]).findLast(Boolean)
  const invited = departments.find(department => department.name === name)
  if (!invited || invited === patient.department || random.chance(0.7)) return
  const isUrgent = !!patient.condition || random.chance(0.2)
  const [first, last] = [patient.admitted.getTime(), (patient.discharged ?? began).getTime()]
  // A request that still waits is two hours old at most, because an urgent one isn't left for days.
  const isWaiting = !patient.discharged && random.chance(0.2)
  const requested = new Date(
    isWaiting ? Math.max(first, last - random.between(3, 130) * 60_000) : random.between(first, last)
  )
  const minutes = isUrgent ? random.whole(5, 14) + (isWaiting ? 600 : 0) : random.whole(60, 3400)
  const doctors = staff.filter(person => person.department === invited && person.title.includes('主'))
  const consultant = random.pick(doctors.filter(({ category }) => category === '医生'))
  return { patient, invited, consultant, isUrgent, requested, completed: addDays(requested, minutes / 1440) }
}
