import { expect, test } from 'vitest'
import { illnessNamed } from './illness'
import type { Inpatient } from './inpatient'
import { Institution } from './institution'
import { labReports, labResults } from './record/labs'

/** Soon after midnight, when "today" is short. */
const now = new Date(2024, 1, 29, 0, 5)
const hospital = new Institution('0009', now)

test('every bed holds one patient whom the ward treats', () => {
  const beds = hospital.inpatients.map(({ department, bed }) => `${department.name} ${bed}`)
  expect(new Set(beds).size).toBe(650)
  const odd = hospital.inpatients.filter(patient => !isPlausible(patient))
  expect(odd.map(({ name, age, problems }) => [name, age, problems])).toEqual([])
})

function isPlausible(patient: Inpatient) {
  const fits = patient.problems.every(({ illness, since }) => {
    const { sex = patient.sex, ages } = illnessNamed(illness)
    const years = (now.getTime() - patient.birth.getTime()) / (365.25 * 86_400_000)
    return sex === patient.sex && years >= ages[0] && since >= patient.birth && since <= patient.admitted
  })
  return fits && patient.admitted <= now && patient.doctor.department === patient.department
}

test('a newborn came after its mother and after the operation', () => {
  const newborns = hospital.inpatients.filter(({ isNewborn }) => isNewborn)
  expect(newborns.length).toBeGreaterThan(5)
  for (const child of newborns) {
    const mother = hospital.inpatients.find(({ name }) => child.name.startsWith(`${name}之`))!
    const start = mother.operation?.date ?? mother.admitted
    expect(child.birth.getTime(), child.name).toBeGreaterThan(start.getTime())
    expect(child.birth.getTime(), child.name).toBeLessThan(now.getTime())
  }
})

test('the values of a report fit together', () => {
  const reports = hospital.inpatients.flatMap(patient =>
    labReports(patient, now).map(report => labResults(patient, report))
  )
  for (const results of reports) {
    const value = (name: string) => parseFloat(results.find(result => result.name === name)?.text ?? '0')
    expect(value('中性粒细胞百分比') + value('淋巴细胞百分比')).toBeLessThanOrEqual(100)
    expect(value('低密度脂蛋白胆固醇')).toBeLessThanOrEqual(value('总胆固醇'))
    expect(value('直接胆红素')).toBeLessThanOrEqual(value('总胆红素'))
    expect(results.filter(({ text }) => !text || /NaN|undefined|^-/.test(text))).toEqual([])
  }
})

test('a patient stays the same person, and at another hospital somebody else has the id', () => {
  const [first] = hospital.inpatients
  expect(new Institution('0009', now).inpatient(first.id)).toMatchObject({
    name: first.name,
    birth: first.birth
  })
  expect(new Institution('7003', now).inpatient(first.id)?.name).not.toBe(first.name)
})
