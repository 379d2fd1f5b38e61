import { addDays } from '../../dates'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { Department } from '../departments'
import type { IllnessName } from '../illness'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { recentStaysOf } from './discharged'

/** A ward asks another department to see a patient. */
export interface WardConsultation {
  patient: Patient
  invitedDepartment: Department
  consultant: Staff
  isUrgent: boolean
  requestedAt: Date
  /** May lie in the future. */
  completedAt: Date
}

/** The department that is consulted about an additional illness. */
const departmentByIllness: Partial<Record<IllnessName, string>> = {
  高血压病: '心血管内科',
  冠心病: '心血管内科',
  心房颤动: '心血管内科',
  '2型糖尿病': '内分泌科',
  慢性肾脏病3期: '肾内科',
  骨质疏松症: '康复医学科'
}

/** The latest first. */
export const consultationsOf = memoize((institution: Institution): WardConsultation[] =>
  recentStaysOf(institution)
    .flatMap(patient => consultationFor(patient, institution) ?? [])
    .sort((a, b) => b.requestedAt.getTime() - a.requestedAt.getTime())
)

function consultationFor(patient: Patient, { departments, staff, worldStart }: Institution) {
  const random = new Random(`consultation ${patient.empi}`)
  const departmentName = patient.problems.map(({ illness }) => departmentByIllness[illness]).findLast(Boolean)
  const invitedDepartment = departments.find(department => department.name === departmentName)
  if (!invitedDepartment || invitedDepartment === patient.department || random.chance(0.7)) return
  const isUrgent = !!patient.condition || random.chance(0.2)
  const [stayStart, stayEnd] = [patient.admittedAt.getTime(), (patient.dischargedAt ?? worldStart).getTime()]
  // An urgent request isn't left for days: one that still waits is about two hours old at most.
  const isWaiting = !patient.dischargedAt && random.chance(0.2)
  const requestedAt = new Date(
    isWaiting
      ? Math.max(stayStart, stayEnd - random.between(3, 130) * 60_000)
      : random.between(stayStart, stayEnd)
  )
  const minutesToCompletion = isUrgent
    ? random.integer(5, 14) + (isWaiting ? 600 : 0)
    : random.integer(60, 3400)
  const seniorStaff = staff.filter(
    person => person.department === invitedDepartment && person.title.includes('主')
  )
  const consultant = random.pick(seniorStaff.filter(({ category }) => category === '医生'))
  return {
    patient,
    invitedDepartment,
    consultant,
    isUrgent,
    requestedAt,
    completedAt: addDays(requestedAt, minutesToCompletion / 1440)
  }
}
