import { Random } from '../random'
import { illnesses } from './data/illnesses'
import { patientCases } from './data/inpatients'
import { hasWard, type WardDepartment } from './departments'
import { illnessNamed, type IllnessName } from './illness'
import { createPatient, type Patient, type PatientCase } from './patient'
import type { Institution } from './institution'

export function createInpatients(institution: Institution): Patient[] {
  const wardDepartments = institution.departments.filter(hasWard)
  return wardDepartments.flatMap((department, index) =>
    createWardPatients(institution, department, `26${String(index + 1).padStart(2, '0')}`)
  )
}

function createWardPatients(institution: Institution, department: WardDepartment, idPrefix: string) {
  const random = new Random(`ward ${institution.id} ${department.id}`)
  const describedCases = patientCases.filter(patientCase => patientCase.department === department.name)
  const patients: Patient[] = []
  let previousCase: PatientCase | undefined
  while (patients.length < department.ward.occupiedBedCount) {
    const position = patients.length
    const patientCase =
      describedCases[position] ?? inventNewborn(random, previousCase) ?? inventCase(random, department)
    const mother = patientCase.isNewborn ? patients.at(-1) : undefined
    const bed = mother ? `${mother.bed}-1` : bedAt(institution, department, position)
    const id = idPrefix + String(position + 1).padStart(3, '0')
    patients.push(createPatient(id, patientCase, { institution, department, bed, mother }))
    previousCase = patientCase
  }
  return patients
}

/** Spreads the taken beds over the ward. Hospitals with two campuses have beds Y1 to Y3 in their large wards. */
function bedAt(
  { campuses }: Institution,
  { ward: { totalBedCount: bedCount, occupiedBedCount: patientCount } }: WardDepartment,
  position: number
) {
  const extraBedNumber = position - patientCount + 4
  if (campuses.length > 1 && patientCount >= 40 && extraBedNumber > 0) return `Y${extraBedNumber}`
  return String(Math.floor((position * bedCount) / patientCount) + 1).padStart(2, '0')
}

const illnessNames = Object.keys(illnesses) as IllnessName[]

/** Invents a patient whom this department would admit. */
export function inventCase(random: Random, department: WardDepartment): PatientCase {
  const illness = random.pick(
    illnessNames.filter(name => illnessNamed(name).departments?.includes(department.name))
  )
  const { ages, stayDays = 7, comorbidities = [], ...rest } = illnessNamed(illness)
  const sex = rest.sex ?? (random.chance(0.52) ? '男' : '女')
  const age = random.integer(...ages)
  const developsIllness = (name: IllnessName) => {
    const { ages, sex: requiredSex = sex } = illnessNamed(name)
    return age >= ages[0] && requiredSex === sex && random.chance(0.5)
  }
  return {
    illness,
    comorbidities: (comorbidities as IllnessName[]).filter(developsIllness),
    sex,
    age,
    admittedDaysAgo: random.integer(0, stayDays),
    allergy: random.chance(0.12) ? random.pick(['青霉素', '头孢类', '磺胺类', '碘造影剂', '海鲜']) : ''
  }
}

/** On which day of the stay the child is born. */
const daysUntilBirth: Partial<Record<IllnessName, number>> = { 足月妊娠: 0, 子痫前期: 1 }

/** Most women who have given birth have their child with them. */
function inventNewborn(random: Random, motherCase?: PatientCase): PatientCase | undefined {
  if (
    !motherCase ||
    motherCase.admittedDaysAgo <= (daysUntilBirth[motherCase.illness] ?? Infinity) ||
    random.chance(0.1)
  )
    return undefined
  const illness = random.chance(0.3) ? '新生儿黄疸' : '正常新生儿'
  return {
    illness,
    sex: random.pick(['男', '女']),
    age: 0,
    admittedDaysAgo: motherCase.admittedDaysAgo - 1,
    isNewborn: true
  }
}
