import { addDays, atHour } from '../../dates'
import { Random } from '../../random'
import { memoizePair } from '../../memoize'
import { illnessNamed } from '../illness'
import { createPatient, type Patient } from '../patient'
import type { Institution } from '../institution'
import { ageText } from '../people'
import { DAY_IN_MS } from './stay'

/** A patient's earlier stays for illnesses that have lasted for long, the latest first. */
export const earlierStaysOf = memoizePair(inventEarlierStays)

/** The id of an earlier stay is that of the present one with one digit more. */
export function findEarlierStay(id: string, institution: Institution): Patient | undefined {
  const patient = institution.inpatients.find(inpatient => inpatient.id === String(id).slice(0, -1))
  return patient && earlierStaysOf(patient, institution).find(stay => stay.id === id)
}

function inventEarlierStays(patient: Patient, institution: Institution): Patient[] {
  const { empi, name, sex, birth, identity, phone, recordNumber, allergy, labs, department } = patient
  const personFields = { empi, name, birth, identity, phone, recordNumber }
  const random = new Random(`earlier stays ${empi}`)
  const possibleStayReasons = patient.problems.filter(({ illness }) => illnessNamed(illness).departments)
  return possibleStayReasons.flatMap(({ illness, onset }, index) => {
    const daysAgo = 200 + index * 240 + random.integer(0, 60)
    if (+institution.worldStart - +onset < daysAgo * DAY_IN_MS) return []
    const patientCase = { illness, sex, age: 0, admittedDaysAgo: daysAgo, allergy, labs }
    const place = { institution, department, bed: String(random.integer(1, 30)).padStart(2, '0') }
    const stay = createPatient(`${patient.id}${index + 1}`, patientCase, place)
    const stayDays = illnessNamed(illness).stayDays ?? 7
    return {
      ...stay,
      ...personFields,
      age: ageText(birth, stay.admittedAt),
      progressNotes: stay.progressNotes.map(({ text }, noteIndex) => ({
        text,
        date: addDays(stay.admittedAt, 0.08 + noteIndex * 2)
      })),
      dischargedAt: atHour(addDays(stay.admittedAt, stayDays), 10, 30)
    }
  })
}
