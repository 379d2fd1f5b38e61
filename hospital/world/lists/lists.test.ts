import { expect, test } from 'vitest'
import { Institution } from '../institution'
import { labReportsOf } from '../record/labs'
import { notesOf } from '../record/notes'
import { vitalSignAt } from '../record/signs'
import { consultationsOf } from './consultations'
import { dischargedPatientsOf, recentStaysOf } from './discharged'

/** Soon after midnight, when "today" is short. */
const now = new Date(2024, 1, 29, 0, 5)
const hospital = new Institution('0020', now)

test('every recent stay is found by its id, and nothing in a past one is later than its end', () => {
  expect(recentStaysOf(hospital).filter(patient => hospital.findPatient(patient.id) !== patient)).toEqual([])
  const wrongStays = dischargedPatientsOf(hospital).filter(patient => {
    const { admittedAt, dischargedAt, operation, progressNotes } = patient
    const dates = [
      admittedAt,
      operation?.date ?? admittedAt,
      labReportsOf(patient, now)[0]?.reportedAt ?? admittedAt
    ]
    return (
      dischargedAt > now ||
      [...dates, ...progressNotes.map(({ date }) => date)].some(date => date > dischargedAt)
    )
  })
  expect(wrongStays.map(({ id }) => id)).toEqual([])
})

test('a consultation is asked for during the stay', () => {
  const wrongConsultations = consultationsOf(hospital).filter(
    ({ patient, requestedAt }) =>
      requestedAt < patient.admittedAt || requestedAt > (patient.dischargedAt ?? now)
  )
  expect(wrongConsultations.map(({ patient }) => patient.id)).toEqual([])
})

test('the record of somebody who has died ends with the death, and their pressure falls before it', () => {
  const patient = dischargedPatientsOf(hospital).find(({ hasDied }) => hasDied)!
  expect(notesOf(patient).at(-1)!.title).toBe('死亡记录')
  expect(Number(vitalSignAt(patient, 'systolic', patient.dischargedAt))).toBeLessThan(90)
})
