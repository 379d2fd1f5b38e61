import { addDays, atHour } from '../../dates'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import { hasWard, type WardDepartment } from '../departments'
import { illnessNamed, type IllnessName } from '../illness'
import { createPatient, type Patient } from '../patient'
import type { Institution } from '../institution'
import { inventCase } from '../wards'

export interface DischargedInpatient extends Patient {
  dischargedAt: Date
}

const DAY_COUNT = 45

const fatalIllnesses: IllnessName[] = [
  '急性ST段抬高型心肌梗死',
  '慢性心力衰竭急性加重',
  '慢性阻塞性肺疾病急性加重',
  '肝硬化失代偿期',
  '急性髓系白血病',
  '脑出血',
  '晚期肺腺癌',
  '脓毒性休克',
  '重症肺炎'
]

/** Patients who left in the last weeks, about as many a day as come; the latest first. */
export const dischargedPatientsOf = memoize((institution: Institution): DischargedInpatient[] =>
  institution.departments
    .filter(hasWard)
    .flatMap((department, departmentIndex) =>
      countDailyDischarges(institution, department).flatMap((count, daysAgo) =>
        Array.from({ length: count }, (_, patientIndex) => {
          const id = `26${String(departmentIndex + 1).padStart(2, '0')}${500 + patientIndex * 50 + daysAgo}`
          return createPastStay(id, daysAgo, institution, department)
        })
      )
    )
    .sort((a, b) => b.dischargedAt.getTime() - a.dischargedAt.getTime())
)

/** How many leave a ward on each day, from today backwards. At least one, and no more than there are ids for. */
function countDailyDischarges({ id, inpatients }: Institution, department: WardDepartment) {
  const random = new Random(`leaving ${id} ${department.id}`)
  const usualCount = inpatients
    .filter(patient => patient.department === department && !patient.isNewborn)
    .reduce((sum, { problems }) => sum + 1 / ((illnessNamed(problems[0].illness).stayDays ?? 7) + 1), 0)
  return Array.from({ length: DAY_COUNT }, () =>
    Math.min(Math.max(Math.round(usualCount * random.between(0.6, 1.4)), 1), 10)
  )
}

export const recentStaysOf = (institution: Institution) => [
  ...institution.inpatients,
  ...dischargedPatientsOf(institution)
]

function createPastStay(id: string, daysAgo: number, institution: Institution, department: WardDepartment) {
  const random = new Random(`past stay ${institution.id} ${id}`)
  const patientCase = inventCase(random, department)
  const { stayDays = 7, operation: [, operationDay = 0] = [] } = illnessNamed(patientCase.illness)
  const actualStayDays = Math.max(stayDays + random.integer(-1, 2), operationDay + 2)
  const hasDied = fatalIllnesses.includes(patientCase.illness) && patientCase.age > 65 && random.chance(0.08)
  const bed = String(random.integer(1, department.ward.totalBedCount)).padStart(2, '0')
  const patient = createPatient(
    id,
    { ...patientCase, admittedDaysAgo: daysAgo + actualStayDays },
    { institution, department, bed }
  )
  const morning = atHour(
    addDays(institution.worldStart, -daysAgo),
    random.integer(9, 11),
    random.integer(0, 59)
  )
  const dischargedAt = morning < institution.worldStart ? morning : institution.worldStart
  const notes = hasDied
    ? [...patient.progressNotes.slice(0, 1), { text: '病情持续恶化，经积极抢救无效，宣告临床死亡。' }]
    : patient.progressNotes
  return {
    ...patient,
    ...(hasDied && ({ careLevel: 0, condition: '病危' } as const)),
    progressNotes: notes.map(({ text }, index) => ({
      text,
      date:
        hasDied && index
          ? dischargedAt
          : addDays(patient.admittedAt, 0.08 + (index * (actualStayDays - 1)) / notes.length)
    })),
    dischargedAt,
    hasDied
  }
}
