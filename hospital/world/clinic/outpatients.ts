import { addDays, atHour } from '../../dates'
import { memoizePair, memoize } from '../../memoize'
import { Random } from '../../random'
import type { Institution } from '../institution'
import { ageText, inventBirthDate, inventIdentityNumber, inventName, type Sex } from '../people'
import type { Staff } from '../staff'
import { outpatientCases, type OutpatientCase } from './data/outpatientCases'

/** The file of a patient of the clinic. Somebody with two cards has two files. */
export interface Outpatient {
  id: string
  name: string
  sex: Sex
  age: string
  identity: string
  cardNumber: string
  /** '' if none was given. */
  phone: string
  category: { id: string; name: string }
  /** The account in the patients' app, '' without one. */
  openId: string
  outpatientCase: OutpatientCase
  /** The last visit of a patient who takes long-term drugs. */
  earlierVisit?: { id: string; date: Date }
}

const insuredCategory = { id: '1', name: '省本级' }
export const selfPayingCategory = { id: '3', name: '自费' }

const OUTPATIENT_COUNT = 64

/** The files go through `outpatientCases` in order, again and again. */
export const outpatientsOf = memoize(({ id, worldStart }: Institution): Outpatient[] => {
  const random = new Random(`outpatients ${id}`)
  const outpatients = Array.from({ length: OUTPATIENT_COUNT }, (_, index): Outpatient => {
    const outpatientCase = outpatientCases[index % outpatientCases.length]
    const sex = outpatientCase.sex ?? random.pick(['男', '女'] as const)
    const birth = inventBirthDate(random, random.integer(...outpatientCase.ageRange), worldStart)
    const lastVisitDate = atHour(
      addDays(worldStart, -random.integer(24, 29)),
      random.integer(8, 11),
      random.integer(0, 59)
    )
    return {
      id: String(700001 + index),
      name: inventName(random, sex, birth),
      sex,
      age: ageText(birth, worldStart),
      identity: inventIdentityNumber(random, sex, birth),
      cardNumber: String(80000001 + index),
      phone: index % 7 === 4 ? '' : `160${random.digits(8)}`,
      category: index % 5 === 4 ? selfPayingCategory : insuredCategory,
      openId: index % 8 === 5 ? '' : `patient-${id}-${700001 + index}`,
      outpatientCase,
      earlierVisit: outpatientCase.longTermDrugs && { id: String(510001 + index), date: lastVisitDate }
    }
  })
  const secondCardFields = {
    id: String(700001 + OUTPATIENT_COUNT),
    cardNumber: String(80000001 + OUTPATIENT_COUNT),
    category: selfPayingCategory
  }
  return [...outpatients, { ...outpatients.at(-1)!, ...secondCardFields, earlierVisit: undefined }]
})

/** A visit in person: today's, or one booked for a later day. */
export interface InPersonVisit {
  visitId: string
  recordId: string
  patient: Outpatient
  doctor: Staff
  time: Date
  isBooking: boolean
  note: string
}

const notes = ['', '复诊', '', '行动不便，家属陪同', '', '', '带外院报告']

export const inPersonVisitsOf = memoizePair((institution: Institution, doctor: Staff): InPersonVisit[] =>
  outpatientsOf(institution)
    .slice(40, 58)
    .map((patient, index) => {
      const isBooking = index >= 12
      const day = addDays(institution.worldStart, isBooking ? Math.floor(index / 2) - 5 : 0)
      return {
        visitId: `53${doctor.staffNumber}${100 + index}`,
        recordId: `54${doctor.staffNumber}${100 + index}`,
        patient,
        doctor,
        time: isBooking ? atHour(day, 9, (index % 2) * 30) : atHour(day, 7, 35 + index * 11),
        isBooking,
        note: notes[index % notes.length]
      }
    })
)
