import { addDays, atHour } from '../../dates'
import { Random } from '../../random'
import { oncePerPair } from '../../oncePer'
import { illnessNamed } from '../illness'
import { admit, type Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import { ageText } from '../people'
import { DAY } from './stay'

/** A patient's earlier stays for illnesses that have lasted for long, the latest first. */
export const earlierStaysOf = oncePerPair(inventStays)

/** The id of an earlier stay is that of the present one with one digit more. */
export function earlierStay(id: string, institution: Institution): Inpatient | undefined {
  const patient = institution.inpatients.find(one => one.id === String(id).slice(0, -1))
  return patient && earlierStaysOf(patient, institution).find(stay => stay.id === id)
}

function inventStays(patient: Inpatient, institution: Institution): Inpatient[] {
  const { empi, name, sex, birth, identity, phone, recordNumber, allergy, labs, department } = patient
  const person = { empi, name, birth, identity, phone, recordNumber }
  const random = new Random(`earlier stays ${empi}`)
  const treatable = patient.problems.filter(({ illness }) => illnessNamed(illness).wards)
  return treatable.flatMap(({ illness, since }, index) => {
    const days = 200 + index * 240 + random.whole(0, 60)
    if (+institution.began - +since < days * DAY) return []
    const story = { illness, sex, age: 0, days, allergy, labs }
    const place = { institution, department, bed: String(random.whole(1, 30)).padStart(2, '0') }
    const stay = admit(`${patient.id}${index + 1}`, story, place)
    const length = illnessNamed(illness).stay ?? 7
    return {
      ...stay,
      ...person,
      age: ageText(birth, stay.admitted),
      course: stay.course.map(({ text }, at) => ({ text, date: addDays(stay.admitted, 0.08 + at * 2) })),
      discharged: atHour(addDays(stay.admitted, length), 10, 30)
    }
  })
}
