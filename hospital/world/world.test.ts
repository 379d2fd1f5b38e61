import { expect, test } from 'vitest'
import { illnessNamed } from './illness'
import type { Patient } from './patient'
import { Institution } from './institution'
import { labReportsOf, labResultsOf } from './record/labs'

/** Soon after midnight, when "today" is short. */
const now = new Date(2024, 1, 29, 0, 5)
const institution = new Institution('0009', now)

test('every bed holds one patient whom the ward treats', () => {
  const beds = institution.inpatients.map(({ department, bed }) => `${department.name} ${bed}`)
  expect(new Set(beds).size).toBe(650)
  const implausiblePatients = institution.inpatients.filter(patient => !isPlausible(patient))
  expect(implausiblePatients.map(({ name, age, problems }) => [name, age, problems])).toEqual([])
})

function isPlausible(patient: Patient) {
  const hasPlausibleProblems = patient.problems.every(({ illness, onset }) => {
    const { sex = patient.sex, ages } = illnessNamed(illness)
    const years = (now.getTime() - patient.birth.getTime()) / (365.25 * 86_400_000)
    return sex === patient.sex && years >= ages[0] && onset >= patient.birth && onset <= patient.admittedAt
  })
  return hasPlausibleProblems && patient.admittedAt <= now && patient.doctor.department === patient.department
}

test('a newborn came after its mother and after the operation', () => {
  const newborns = institution.inpatients.filter(({ isNewborn }) => isNewborn)
  expect(newborns.length).toBeGreaterThan(5)
  for (const child of newborns) {
    const mother = institution.inpatients.find(({ name }) => child.name.startsWith(`${name}之`))!
    const earliestBirth = mother.operation?.date ?? mother.admittedAt
    expect(child.birth.getTime(), child.name).toBeGreaterThan(earliestBirth.getTime())
    expect(child.birth.getTime(), child.name).toBeLessThan(now.getTime())
  }
})

test('the values of a report fit together', () => {
  const reports = institution.inpatients.flatMap(patient =>
    labReportsOf(patient, now).map(report => labResultsOf(patient, report))
  )
  for (const results of reports) {
    const valueOf = (name: string) => parseFloat(results.find(result => result.name === name)?.text ?? '0')
    expect(valueOf('中性粒细胞百分比') + valueOf('淋巴细胞百分比')).toBeLessThanOrEqual(100)
    expect(valueOf('低密度脂蛋白胆固醇')).toBeLessThanOrEqual(valueOf('总胆固醇'))
    expect(valueOf('直接胆红素')).toBeLessThanOrEqual(valueOf('总胆红素'))
    expect(results.filter(({ text }) => !text || /NaN|undefined|^-/.test(text))).toEqual([])
  }
})

test('a patient stays the same person, and at another hospital somebody else has the id', () => {
  const [firstPatient] = institution.inpatients
  expect(new Institution('0009', now).findPatient(firstPatient.id)).toMatchObject({
    name: firstPatient.name,
    birth: firstPatient.birth
  })
  expect(new Institution('7003', now).findPatient(firstPatient.id)?.name).not.toBe(firstPatient.name)
})
