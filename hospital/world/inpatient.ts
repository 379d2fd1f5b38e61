import { addDays, atHour } from '../dates'
import { plainHospital } from '../institutions'
import { Random } from '../random'
import type { LabItemName } from './data/labItems'
import type { WardDepartment } from './departments'
import { illnessNamed, type CareLevel, type Condition, type IllnessName } from './illness'
import type { Institution } from './institution'
import { ageText, birthOf, identityNumber, personName, type Sex } from './people'
import type { Staff } from './staff'

/** A stay in short. What it leaves out follows from the illness. */
export interface Story {
  illness: IllnessName
  companions?: IllnessName[]
  name?: string
  sex: Sex
  age: number
  /** Days since the admission. */
  days: number
  complaint?: string
  allergy?: string
  care?: CareLevel
  condition?: Condition
  operation?: [name: string, day: number]
  course?: string[]
  /** What the laboratory finds in this person whatever the illness. */
  labs?: Partial<Record<LabItemName, string>>
  isNewborn?: boolean
}

export interface Problem {
  illness: IllnessName
  since: Date
}

export interface Inpatient {
  /** Id of the stay. Other hospitals give the same ids to other people. */
  id: string
  recordNumber: string
  /** Id of the person, the same for every stay. */
  empi: string
  name: string
  sex: Sex
  birth: Date
  age: string
  identity: string
  phone: string
  department: WardDepartment
  bed: string
  admitted: Date
  /** Absent while the patient is in hospital. */
  discharged?: Date
  hasDied?: boolean
  /** The attending doctor, whose group treats the patient. */
  doctor: Staff
  /** The resident who sees to the bed. */
  resident: Staff
  complaint: string
  /** The reason for the stay comes first. */
  problems: Problem[]
  /** '' when none is known. */
  allergy: string
  care: CareLevel
  condition: Condition
  /** Done or planned. */
  operation?: { name: string; date: Date }
  /** Notes of the stay, also those still to come. */
  course: { date: Date; text: string }[]
  labs: NonNullable<Story['labs']>
  isNewborn: boolean
}

interface Place {
  institution: Institution
  department: WardDepartment
  bed: string
  /** Only for a newborn. */
  mother?: Inpatient
}

/** Turns a story into the patient with that id. */
export function admit(id: string, story: Story, { institution, department, bed, mother }: Place): Inpatient {
  const random = new Random(`patient ${institution.id} ${id}`)
  const illness = illnessNamed(story.illness)
  const { sex, days, allergy = '', labs = {}, isNewborn = false } = story
  const { stay = 7, care = 2, condition = '', complaints = [''] } = illness
  const admitted = mother?.operation
    ? addDays(mother.operation.date, 0.03)
    : admissionTime(random, institution.began, days)
  const birth = isNewborn ? admitted : birthOf(random, story.age, admitted)
  const isAcute = days < stay / 2
  const { doctor, resident } = mother ?? treatedBy(institution, department, random)
  return {
    id,
    recordNumber: `00${id.slice(-5)}${random.digits(1)}`,
    empi: `P${institution.id}${id}`,
    name: nameOf(),
    sex,
    birth,
    age: ageText(birth, institution.began),
    identity: isNewborn ? '' : identityNumber(random, sex, birth),
    phone: mother?.phone ?? `161${random.digits(8)}`,
    department,
    bed,
    admitted,
    doctor,
    resident,
    complaint: story.complaint ?? random.pick(complaints),
    problems: [story.illness, ...(story.companions ?? [])].map(name => problem(name)),
    allergy,
    care: story.care ?? (care === 1 && !isAcute ? 2 : care),
    condition: story.condition ?? (isAcute ? condition : ''),
    operation: operation(),
    course: course(),
    labs,
    isNewborn
  }

  function nameOf() {
    if (story.name && institution.id === plainHospital) return story.name
    if (mother) return `${mother.name}之${sex === '男' ? '子' : '女'}`
    return personName(random, sex, birth)
  }

  function problem(name: IllnessName): Problem {
    const { years = 0, days = 0 } = illnessNamed(name)
    return { illness: name, since: addDays(admitted, -(years * 365 + days) * random.between(0.6, 1.4)) }
  }

  function operation() {
    const [name, day] = story.operation ?? illness.operation ?? []
    return name && day !== undefined
      ? { name, date: day ? atHour(addDays(admitted, day), random.whole(8, 15)) : addDays(admitted, 0.06) }
      : undefined
  }

  function course() {
    const notes = story.course ?? illness.course ?? []
    return notes.map((text, index) => ({
      text,
      date: addDays(admitted, 0.08 + (index * Math.max(stay, days)) / notes.length)
    }))
  }
}

/** Patients admitted today must have come before the present time. */
function admissionTime(random: Random, began: Date, days: number) {
  if (days) return atHour(addDays(began, -days), random.whole(8, 17), random.whole(0, 59))
  const midnight = atHour(began, 0).getTime()
  return new Date(Math.max(midnight, began.getTime() - random.between(1, 4) * 3_600_000))
}

function treatedBy({ staff }: Institution, department: WardDepartment, random: Random) {
  const group = random.whole(1, 2)
  const team = staff.filter(person => person.department === department && person.group === group)
  return {
    doctor: team.find(({ title }) => title === '主治医师')!,
    resident: random.pick(team.filter(({ title }) => title === '住院医师'))
  }
}
