import { addDays, atHour } from '../../dates'
import { oncePerPair } from '../../oncePer'
import { Random } from '../../random'
import { outpatientsOf, type Outpatient } from '../clinic/outpatients'
import { illnessNamed } from '../illness'
import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import { earlierStaysOf } from '../record/earlierStays'
import type { Staff } from '../staff'
import { household, personOf, tagsFor, type Person } from './patients'

/** Somebody whom a doctor looks after, in the ward or in the clinic. */
interface OwnPatient extends Person {
  id: string
  isInHospital: boolean
  isFollowed: boolean
}

const fromWard = (patient: Inpatient): OwnPatient => ({
  ...personOf(patient),
  id: patient.empi,
  isInHospital: true,
  isFollowed: !!patient.condition
})

function fromClinic(patient: Outpatient): OwnPatient {
  const { id, name, sex, age, identity, phone, card } = patient
  const home = household(new Random(`home ${identity}`), parseInt(age))
  const person = {
    ...home,
    name,
    sex,
    age,
    identity,
    phone,
    card,
    tags: tagsFor([patient.complaint.diagnosis])
  }
  return { ...person, id, isInHospital: false, isFollowed: !!patient.earlierVisit }
}

export const ownPatientsOf = oncePerPair((institution: Institution, doctor: Staff): OwnPatient[] => {
  const isOwn = (patient: Inpatient) =>
    doctor.category === '护士'
      ? patient.department === doctor.department
      : [patient.doctor, patient.resident].includes(doctor)
  return [
    ...institution.inpatients.filter(isOwn).map(fromWard),
    ...outpatientsOf(institution).slice(0, 25).map(fromClinic)
  ]
})

/** A patient of the clinic whom the doctor follows, tags or reminds becomes one of the doctor's own. */
export function ensureOwnPatient(
  institution: Institution,
  doctor: Staff,
  id: string
): OwnPatient | undefined {
  const own = ownPatientsOf(institution, doctor)
  const file = outpatientsOf(institution).find(patient => patient.id === id)
  if (file && !own.some(patient => patient.id === id)) own.push(fromClinic(file))
  return own.find(patient => patient.id === id)
}

/** A person's stays at a hospital, the newest first. */
export const staysOfPerson = (institution: Institution, identity: string): Inpatient[] =>
  institution.inpatients
    .filter(patient => identity && patient.identity === identity)
    .flatMap(patient => [patient, ...earlierStaysOf(patient, institution)])

export interface Visit {
  id: string
  card: string
  time: Date
  department: string
  diagnosis: string
  isEmergency: boolean
  byExpert: boolean
}

/** A person's visits to a hospital's clinic, the newest first. */
export function visitsOf(institution: Institution, identity: string): Visit[] {
  if (!identity) return []
  const inpatient = institution.inpatients.find(patient => patient.identity === identity)
  if (inpatient) return beforeAdmission(inpatient)
  return outpatientsOf(institution).flatMap(({ earlierVisit, card, complaint, ...patient }) =>
    earlierVisit && patient.identity === identity
      ? {
          id: earlierVisit.id,
          card,
          time: earlierVisit.date,
          department: '全科医学科',
          diagnosis: complaint.diagnosis,
          isEmergency: false,
          byExpert: false
        }
      : []
  )
}

/** The visit that led to the stay, and one for each illness that the patient has had for long. */
function beforeAdmission(patient: Inpatient): Visit[] {
  const { card } = personOf(patient)
  return patient.problems.map(({ illness }, index) => {
    const isEmergency = !index && (illnessNamed(illness).care ?? 2) < 2
    return {
      id: `55${patient.id}${index}`,
      card,
      time: index ? atHour(addDays(patient.admitted, -45 * index), 9, 20) : addDays(patient.admitted, -0.05),
      department: isEmergency ? '急诊医学科' : index ? '全科医学科' : patient.department.name,
      diagnosis: illness,
      isEmergency,
      byExpert: !index && !isEmergency
    }
  })
}
