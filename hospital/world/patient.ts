import { addDays, atHour } from '../dates'
import { defaultHospitalId } from '../institutions'
import { Random } from '../random'
import type { LabItemName } from './data/labItems'
import type { WardDepartment } from './departments'
import { illnessNamed, type CareLevel, type Condition, type IllnessName } from './illness'
import type { Institution } from './institution'
import { ageText, inventBirthDate, inventIdentityNumber, inventName, type Sex } from './people'
import type { Staff } from './staff'

/** A stay in short. What it leaves out follows from the illness. */
export interface PatientCase {
  illness: IllnessName
  comorbidities?: IllnessName[]
  name?: string
  sex: Sex
  age: number
  /** Days since the admission. */
  admittedDaysAgo: number
  complaint?: string
  allergy?: string
  careLevel?: CareLevel
  condition?: Condition
  operation?: [name: string, day: number]
  progressNotes?: string[]
  /** What the laboratory finds in this person whatever the illness. */
  labs?: Partial<Record<LabItemName, string>>
  isNewborn?: boolean
}

export interface Problem {
  illness: IllnessName
  onset: Date
}

export interface Patient {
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
  admittedAt: Date
  /** Absent while the patient is in hospital. */
  dischargedAt?: Date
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
  careLevel: CareLevel
  condition: Condition
  /** Done or planned. */
  operation?: { name: string; date: Date }
  /** Notes of the stay, also those still to come. */
  progressNotes: { date: Date; text: string }[]
  labs: NonNullable<PatientCase['labs']>
  isNewborn: boolean
}

interface BedPlacement {
  institution: Institution
  department: WardDepartment
  bed: string
  /** Only for a newborn. */
  mother?: Patient
}

/** Turns a case into the patient with that id. */
export function createPatient(
  id: string,
  patientCase: PatientCase,
  { institution, department, bed, mother }: BedPlacement
): Patient {
  const random = new Random(`patient ${institution.id} ${id}`)
  const illness = illnessNamed(patientCase.illness)
  const { sex, admittedDaysAgo: daysSinceAdmission, allergy = '', labs = {}, isNewborn = false } = patientCase
  const { stayDays = 7, careLevel = 2, condition = '', complaints = [''] } = illness
  const admittedAt = mother?.operation
    ? addDays(mother.operation.date, 0.03)
    : inventAdmissionTime(random, institution.worldStart, daysSinceAdmission)
  const birth = isNewborn ? admittedAt : inventBirthDate(random, patientCase.age, admittedAt)
  const isInFirstHalf = daysSinceAdmission < stayDays / 2
  const { doctor, resident } = mother ?? assignDoctors(institution, department, random)
  return {
    id,
    recordNumber: `00${id.slice(-5)}${random.digits(1)}`,
    empi: `P${institution.id}${id}`,
    name: choosePatientName(),
    sex,
    birth,
    age: ageText(birth, institution.worldStart),
    identity: isNewborn ? '' : inventIdentityNumber(random, sex, birth),
    phone: mother?.phone ?? `161${random.digits(8)}`,
    department,
    bed,
    admittedAt,
    doctor,
    resident,
    complaint: patientCase.complaint ?? random.pick(complaints),
    problems: [patientCase.illness, ...(patientCase.comorbidities ?? [])].map(name => toProblem(name)),
    allergy,
    careLevel: patientCase.careLevel ?? (careLevel === 1 && !isInFirstHalf ? 2 : careLevel),
    condition: patientCase.condition ?? (isInFirstHalf ? condition : ''),
    operation: planOperation(),
    progressNotes: planProgressNotes(),
    labs,
    isNewborn
  }

  function choosePatientName() {
    if (patientCase.name && institution.id === defaultHospitalId) return patientCase.name
    if (mother) return `${mother.name}之${sex === '男' ? '子' : '女'}`
    return inventName(random, sex, birth)
  }

  function toProblem(illnessName: IllnessName): Problem {
    const { symptomYears = 0, symptomDays = 0 } = illnessNamed(illnessName)
    return {
      illness: illnessName,
      onset: addDays(admittedAt, -(symptomYears * 365 + symptomDays) * random.between(0.6, 1.4))
    }
  }

  function planOperation() {
    const [name, day] = patientCase.operation ?? illness.operation ?? []
    return name && day !== undefined
      ? {
          name,
          date: day ? atHour(addDays(admittedAt, day), random.integer(8, 15)) : addDays(admittedAt, 0.06)
        }
      : undefined
  }

  function planProgressNotes() {
    const noteTexts = patientCase.progressNotes ?? illness.progressNotes ?? []
    return noteTexts.map((text, index) => ({
      text,
      date: addDays(admittedAt, 0.08 + (index * Math.max(stayDays, daysSinceAdmission)) / noteTexts.length)
    }))
  }
}

/** Patients admitted today must have come before the present time. */
function inventAdmissionTime(random: Random, worldStart: Date, daysAgo: number) {
  if (daysAgo) return atHour(addDays(worldStart, -daysAgo), random.integer(8, 17), random.integer(0, 59))
  const midnight = atHour(worldStart, 0).getTime()
  return new Date(Math.max(midnight, worldStart.getTime() - random.between(1, 4) * 3_600_000))
}

function assignDoctors({ staff }: Institution, department: WardDepartment, random: Random) {
  const group = random.integer(1, 2)
  const team = staff.filter(person => person.department === department && person.group === group)
  return {
    doctor: team.find(({ title }) => title === '主治医师')!,
    resident: random.pick(team.filter(({ title }) => title === '住院医师'))
  }
}
