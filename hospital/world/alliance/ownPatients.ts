import { addDays, atHour } from '../../dates'
import { memoizePair } from '../../memoize'
import { Random } from '../../random'
import { outpatientsOf, type Outpatient } from '../clinic/outpatients'
import { illnessNamed } from '../illness'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import { earlierStaysOf } from '../record/earlierStays'
import type { Staff } from '../staff'
import { inventHousehold, personOf, tagIdsFor, type Person } from './patients'

/** Somebody whom a doctor or nurse looks after, in the ward or in the clinic. */
interface OwnPatient extends Person {
  id: string
  isInHospital: boolean
  isFollowed: boolean
}

const ownPatientFromWard = (patient: Patient): OwnPatient => ({
  ...personOf(patient),
  id: patient.empi,
  isInHospital: true,
  isFollowed: !!patient.condition
})

function ownPatientFromClinic(patient: Outpatient): OwnPatient {
  const { id, name, sex, age, identity, phone, cardNumber } = patient
  const householdFields = inventHousehold(new Random(`home ${identity}`), parseInt(age))
  const person = {
    ...householdFields,
    name,
    sex,
    age,
    identity,
    phone,
    cardNumber,
    tagIds: tagIdsFor([patient.outpatientCase.diagnosis])
  }
  return { ...person, id, isInHospital: false, isFollowed: !!patient.earlierVisit }
}

export const ownPatientsOf = memoizePair((institution: Institution, user: Staff): OwnPatient[] => {
  const isOwnInpatient = (patient: Patient) =>
    user.category === '护士'
      ? patient.department === user.department
      : [patient.doctor, patient.resident].includes(user)
  return [
    ...institution.inpatients.filter(isOwnInpatient).map(ownPatientFromWard),
    ...outpatientsOf(institution).slice(0, 25).map(ownPatientFromClinic)
  ]
})

/** A patient of the clinic whom the user follows, tags or reminds becomes one of the user's own. */
export function ensureOwnPatient(institution: Institution, user: Staff, id: string): OwnPatient | undefined {
  const ownPatients = ownPatientsOf(institution, user)
  const outpatient = outpatientsOf(institution).find(patient => patient.id === id)
  if (outpatient && !ownPatients.some(patient => patient.id === id))
    ownPatients.push(ownPatientFromClinic(outpatient))
  return ownPatients.find(patient => patient.id === id)
}

/** The stays at a hospital of somebody who is there now, the newest first. */
export const staysOfPerson = (institution: Institution, identity: string): Patient[] =>
  institution.inpatients
    .filter(patient => identity && patient.identity === identity)
    .flatMap(patient => [patient, ...earlierStaysOf(patient, institution)])

export interface Visit {
  id: string
  patientName: string
  cardNumber: string
  time: Date
  departmentName: string
  diagnosis: string
  isEmergency: boolean
  isByExpert: boolean
}

/** Visits to a hospital's clinic by a present inpatient or an outpatient, the newest first. */
export function personVisitsOf(institution: Institution, identity: string): Visit[] {
  if (!identity) return []
  const inpatient = institution.inpatients.find(patient => patient.identity === identity)
  if (inpatient) return visitsBeforeAdmission(inpatient)
  return outpatientsOf(institution).flatMap(
    ({ earlierVisit, cardNumber, outpatientCase: clinicCase, ...patient }) =>
      earlierVisit && patient.identity === identity
        ? {
            id: earlierVisit.id,
            patientName: patient.name,
            cardNumber,
            time: earlierVisit.date,
            departmentName: '全科医学科',
            diagnosis: clinicCase.diagnosis,
            isEmergency: false,
            isByExpert: false
          }
        : []
  )
}

/** The visit that led to the stay, and one for each illness that the patient has had for long. */
function visitsBeforeAdmission(patient: Patient): Visit[] {
  const { cardNumber } = personOf(patient)
  return patient.problems.map(({ illness }, index) => {
    const isEmergency = !index && (illnessNamed(illness).careLevel ?? 2) < 2
    return {
      id: `55${patient.id}${index}`,
      patientName: patient.name,
      cardNumber,
      time: index
        ? atHour(addDays(patient.admittedAt, -45 * index), 9, 20)
        : addDays(patient.admittedAt, -0.05),
      departmentName: isEmergency ? '急诊医学科' : index ? '全科医学科' : patient.department.name,
      diagnosis: illness,
      isEmergency,
      isByExpert: !index && !isEmergency
    }
  })
}
