import { expect, test } from 'vitest'
import { Institution } from '../institution'
import { labReports } from '../record/labs'
import { notesOf } from '../record/notes'
import { signAt } from '../record/signs'
import { consultationsOf } from './consultations'
import { dischargedOf, staysOf } from './discharged'

/** Soon after midnight, when "today" is short. */
const now = new Date(2024, 1, 29, 0, 5)
const hospital = new Institution('0020', now)

test('every stay is found by its id, and nothing in a past one is later than its end', () => {
  expect(staysOf(hospital).filter(patient => hospital.inpatient(patient.id) !== patient)).toEqual([])
  const odd = dischargedOf(hospital).filter(patient => {
    const { admitted, discharged, operation, course } = patient
    const dates = [admitted, operation?.date ?? admitted, labReports(patient, now)[0]?.received ?? admitted]
    return discharged > now || [...dates, ...course.map(({ date }) => date)].some(date => date > discharged)
  })
  expect(odd.map(({ id }) => id)).toEqual([])
})

test('a consultation is asked for during the stay', () => {
  const odd = consultationsOf(hospital).filter(
    ({ patient, requested }) => requested < patient.admitted || requested > (patient.discharged ?? now)
  )
  expect(odd.map(({ patient }) => patient.id)).toEqual([])
})

test('the record of somebody who has died ends with the death, and their pressure falls before it', () => {
  const patient = dischargedOf(hospital).find(({ hasDied }) => hasDied)!
  expect(notesOf(patient).at(-1)!.title).toBe('死亡记录')
  expect(Number(signAt(patient, 'systolic', patient.discharged))).toBeLessThan(90)
})
