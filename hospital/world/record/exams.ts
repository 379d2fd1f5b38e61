import { addDays, atHour } from '../../dates'
import { memoize } from '../../memoize'
import type { Patient } from '../patient'
import { examsOfIllness, usualExams, type SampleExam } from './data/exams'
import { DAY_IN_MS, entryIdOf, selectRecordedEntries } from './stay'

export interface Exam {
  id: string
  name: string
  sentAt: Date
  /** Time of the report. */
  time: Date
  findings: string
  conclusion: string
  /** The ward is called at once. */
  isCritical: boolean
}

/** All exams of a patient, also those still to come. */
export const examsOf = memoize((patient: Patient): Exam[] => {
  const { admittedAt, problems, isNewborn } = patient
  const illnessExams = problems.flatMap(({ illness }) => examsOfIllness[illness] ?? [])
  const sampleExams = [...illnessExams, ...(isNewborn ? [] : usualExams)].filter(
    ([name], index, exams) => exams.findIndex(([otherName]) => otherName === name) === index
  )
  const examsInStay = sampleExams.map((sampleExam, index) => ({
    sampleExam,
    sentAt: index ? atHour(addDays(admittedAt, Math.ceil(index / 2)), 8 + index) : addDays(admittedAt, 0.01)
  }))
  // Illnesses that have lasted for years were also examined before the stay.
  const earlierExams = problems.flatMap(({ illness, onset }, index) => {
    const sampleExam = examsOfIllness[illness]?.at(-1)
    const daysBefore = [380 + index * 20, 750 + index * 20].filter(
      daysAgo => daysAgo * DAY_IN_MS < +admittedAt - +onset
    )
    return sampleExam
      ? daysBefore.map(daysAgo => ({
          sampleExam: sampleExam.slice(0, 3) as SampleExam,
          sentAt: addDays(admittedAt, -daysAgo)
        }))
      : []
  })
  return [...examsInStay, ...earlierExams].map(
    ({ sampleExam: [name, findings, conclusion, critical], sentAt }, index) => ({
      id: entryIdOf(patient, index + 1),
      name,
      sentAt,
      time: addDays(sentAt, critical ? 0.01 : 0.03),
      findings: findings.replaceAll('|', '\r\n'),
      conclusion: conclusion.replaceAll('|', '\r\n'),
      isCritical: !!critical
    })
  )
})

export const reportedExamsOf = (patient: Patient, now: Date) =>
  selectRecordedEntries(examsOf(patient), patient, now)

/** The critical exams of these patients, the newest first. */
export const criticalExamsOf = (patients: Patient[], now: Date) =>
  patients
    .flatMap(patient =>
      reportedExamsOf(patient, now).flatMap(exam => (exam.isCritical ? { patient, exam } : []))
    )
    .sort((a, b) => +b.exam.time - +a.exam.time)
