import { Random } from '../random'
import { illnesses } from './data/illnesses'
import { stories } from './data/inpatients'
import { hasWard, type WardDepartment } from './departments'
import { illnessNamed, type IllnessName } from './illness'
import { admit, type Inpatient, type Story } from './inpatient'
import type { Institution } from './institution'

export function createInpatients(institution: Institution): Inpatient[] {
  const wards = institution.departments.filter(hasWard)
  return wards.flatMap((department, index) =>
    fillWard(institution, department, `26${String(index + 1).padStart(2, '0')}`)
  )
}

function fillWard(institution: Institution, department: WardDepartment, idStart: string) {
  const random = new Random(`ward ${institution.id} ${department.id}`)
  const described = stories.filter(story => story.department === department.name)
  const patients: Inpatient[] = []
  let last: Story | undefined
  while (patients.length < department.ward.patients) {
    const position = patients.length
    const story = described[position] ?? inventNewborn(random, last) ?? inventStory(random, department)
    const mother = story.isNewborn ? patients.at(-1) : undefined
    const bed = mother ? `${mother.bed}-1` : bedAt(institution, department, position)
    const id = idStart + String(position + 1).padStart(3, '0')
    patients.push(admit(id, story, { institution, department, bed, mother }))
    last = story
  }
  return patients
}

/** Spreads the taken beds over the ward. Hospitals with two campuses have beds Y1 to Y3 in their large wards. */
function bedAt({ campuses }: Institution, { ward: { beds, patients } }: WardDepartment, position: number) {
  const extra = position - patients + 4
  if (campuses.length > 1 && patients >= 40 && extra > 0) return `Y${extra}`
  return String(Math.floor((position * beds) / patients) + 1).padStart(2, '0')
}

const names = Object.keys(illnesses) as IllnessName[]

/** Invents a patient whom this department would admit. */
export function inventStory(random: Random, department: WardDepartment): Story {
  const illness = random.pick(names.filter(name => illnessNamed(name).wards?.includes(department.name)))
  const { ages, stay = 7, companions = [], ...usual } = illnessNamed(illness)
  const sex = usual.sex ?? (random.chance(0.52) ? '男' : '女')
  const age = random.whole(...ages)
  const mayHave = (name: IllnessName) => {
    const { ages, sex: only = sex } = illnessNamed(name)
    return age >= ages[0] && only === sex && random.chance(0.5)
  }
  return {
    illness,
    companions: (companions as IllnessName[]).filter(mayHave),
    sex,
    age,
    days: random.whole(0, stay),
    allergy: random.chance(0.12) ? random.pick(['青霉素', '头孢类', '磺胺类', '碘造影剂', '海鲜']) : ''
  }
}

/** On which day of the stay the child is born. */
const birthDays: Partial<Record<IllnessName, number>> = { 足月妊娠: 0, 子痫前期: 1 }

/** Most women who have given birth have their child with them. */
function inventNewborn(random: Random, mother?: Story): Story | undefined {
  if (!mother || mother.days <= (birthDays[mother.illness] ?? Infinity) || random.chance(0.1))
    return undefined
  const illness = random.chance(0.3) ? '新生儿黄疸' : '正常新生儿'
  return { illness, sex: random.pick(['男', '女']), age: 0, days: mother.days - 1, isNewborn: true }
}
