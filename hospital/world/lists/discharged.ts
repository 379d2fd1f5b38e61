import { addDays, atHour } from '../../dates'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import { hasWard, type WardDepartment } from '../departments'
import { illnessNamed, type IllnessName } from '../illness'
import { admit, type Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import { inventStory } from '../wards'

export interface Discharged extends Inpatient {
  discharged: Date
}

const DAYS_KEPT = 45

const fatal: IllnessName[] = [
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
export const dischargedOf = oncePer((institution: Institution): Discharged[] =>
  institution.departments
    .filter(hasWard)
    .flatMap((department, index) =>
      leavingEachDay(institution, department).flatMap((count, daysAgo) =>
        Array.from({ length: count }, (_, turn) => {
          const id = `26${String(index + 1).padStart(2, '0')}${500 + turn * 50 + daysAgo}`
          return pastStay(id, daysAgo, institution, department)
        })
      )
    )
    .sort((a, b) => b.discharged.getTime() - a.discharged.getTime())
)

/** How many leave a ward on each day, from today backwards. At least one, and no more than there are ids for. */
function leavingEachDay({ id, inpatients }: Institution, department: WardDepartment) {
  const random = new Random(`leaving ${id} ${department.id}`)
  const usual = inpatients
    .filter(patient => patient.department === department && !patient.isNewborn)
    .reduce((all, { problems }) => all + 1 / ((illnessNamed(problems[0].illness).stay ?? 7) + 1), 0)
  return Array.from({ length: DAYS_KEPT }, () =>
    Math.min(Math.max(Math.round(usual * random.between(0.6, 1.4)), 1), 10)
  )
}

export const staysOf = (institution: Institution) => [...institution.inpatients, ...dischargedOf(institution)]

function pastStay(id: string, daysAgo: number, institution: Institution, department: WardDepartment) {
  const random = new Random(`past stay ${institution.id} ${id}`)
  const story = inventStory(random, department)
  const { stay = 7, operation: [, operationDay = 0] = [] } = illnessNamed(story.illness)
  const length = Math.max(stay + random.whole(-1, 2), operationDay + 2)
  const hasDied = fatal.includes(story.illness) && story.age > 65 && random.chance(0.08)
  const bed = String(random.whole(1, department.ward.beds)).padStart(2, '0')
  const patient = admit(id, { ...story, days: daysAgo + length }, { institution, department, bed })
  const morning = atHour(addDays(institution.began, -daysAgo), random.whole(9, 11), random.whole(0, 59))
  const discharged = morning < institution.began ? morning : institution.began
  const notes = hasDied
    ? [...patient.course.slice(0, 1), { text: '病情持续恶化，经积极抢救无效，宣告临床死亡。' }]
    : patient.course
  return {
    ...patient,
    ...(hasDied && ({ care: 0, condition: '病危' } as const)),
    course: notes.map(({ text }, index) => ({
      text,
      date:
        hasDied && index
          ? discharged
          : addDays(patient.admitted, 0.08 + (index * (length - 1)) / notes.length)
    })),
    discharged,
    hasDied
  }
}
