import { addDays, atHour } from '../../dates'
import { oncePerPair, oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { Institution } from '../institution'
import { ageText, birthOf, identityNumber, personName, type Sex } from '../people'
import type { Staff } from '../staff'
import { complaints, type Complaint } from './data/complaints'

/** The file of a patient of the clinic. Somebody with two cards has two files. */
export interface Outpatient {
  id: string
  name: string
  sex: Sex
  age: string
  identity: string
  card: string
  /** '' if none was given. */
  phone: string
  category: { id: string; name: string }
  /** The account in the patients' app, '' without one. */
  openId: string
  complaint: Complaint
  /** The last visit of a patient who takes long-term drugs. */
  earlierVisit?: { id: string; date: Date }
}

const insured = { id: '1', name: '省本级' }
export const selfPaying = { id: '3', name: '自费' }

const FILES = 64

/** The files go through `complaints` in order, again and again. */
export const outpatientsOf = oncePer(({ id, began }: Institution): Outpatient[] => {
  const random = new Random(`outpatients ${id}`)
  const files = Array.from({ length: FILES }, (_, index): Outpatient => {
    const complaint = complaints[index % complaints.length]
    const sex = complaint.sex ?? random.pick(['男', '女'] as const)
    const birth = birthOf(random, random.whole(...complaint.ages), began)
    const lastSeen = atHour(addDays(began, -random.whole(24, 29)), random.whole(8, 11), random.whole(0, 59))
    return {
      id: String(700001 + index),
      name: personName(random, sex, birth),
      sex,
      age: ageText(birth, began),
      identity: identityNumber(random, sex, birth),
      card: String(80000001 + index),
      phone: index % 7 === 4 ? '' : `160${random.digits(8)}`,
      category: index % 5 === 4 ? selfPaying : insured,
      openId: index % 8 === 5 ? '' : `patient-${id}-${700001 + index}`,
      complaint,
      earlierVisit: complaint.drugs && { id: String(510001 + index), date: lastSeen }
    }
  })
  const secondCard = { id: String(700001 + FILES), card: String(80000001 + FILES), category: selfPaying }
  return [...files, { ...files.at(-1)!, ...secondCard, earlierVisit: undefined }]
})

/** A visit in person: today's, or one booked for a later day. */
export interface Registration {
  visitId: string
  recordId: string
  patient: Outpatient
  doctor: Staff
  time: Date
  isBooking: boolean
  note: string
}

const notes = ['', '复诊', '', '行动不便，家属陪同', '', '', '带外院报告']

export const registrationsOf = oncePerPair((institution: Institution, doctor: Staff): Registration[] =>
  outpatientsOf(institution)
    .slice(40, 58)
    .map((patient, index) => {
      const isBooking = index >= 12
      const day = addDays(institution.began, isBooking ? Math.floor(index / 2) - 5 : 0)
      return {
        visitId: `53${doctor.number}${100 + index}`,
        recordId: `54${doctor.number}${100 + index}`,
        patient,
        doctor,
        time: isBooking ? atHour(day, 9, (index % 2) * 30) : atHour(day, 7, 35 + index * 11),
        isBooking,
        note: notes[index % notes.length]
      }
    })
)
