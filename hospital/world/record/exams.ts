import { addDays, atHour } from '../../dates'
import { oncePer } from '../../oncePer'
import type { Inpatient } from '../inpatient'
import { examsOfIllness, usualExams, type ExamStory } from './data/exams'
import { DAY, entryId, recorded } from './stay'

export interface Exam {
  id: string
  name: string
  sent: Date
  /** Time of the report. */
  time: Date
  findings: string
  conclusion: string
  /** The ward is called at once. */
  isCritical: boolean
}

/** All exams of a patient, also those still to come. */
export const examsOf = oncePer((patient: Inpatient): Exam[] => {
  const { admitted, problems, isNewborn } = patient
  const shown = problems.flatMap(({ illness }) => examsOfIllness[illness] ?? [])
  const stories = [...shown, ...(isNewborn ? [] : usualExams)].filter(
    ([name], index, all) => all.findIndex(([other]) => other === name) === index
  )
  const inStay = stories.map((story, index) => ({
    story,
    sent: index ? atHour(addDays(admitted, Math.ceil(index / 2)), 8 + index) : addDays(admitted, 0.01)
  }))
  // Illnesses that have lasted for years were also examined before the stay.
  const before = problems.flatMap(({ illness, since }, index) => {
    const story = examsOfIllness[illness]?.at(-1)
    const days = [380 + index * 20, 750 + index * 20].filter(ago => ago * DAY < +admitted - +since)
    return story
      ? days.map(ago => ({ story: story.slice(0, 3) as ExamStory, sent: addDays(admitted, -ago) }))
      : []
  })
  return [...inStay, ...before].map(({ story: [name, findings, conclusion, critical], sent }, index) => ({
    id: entryId(patient, index + 1),
    name,
    sent,
    time: addDays(sent, critical ? 0.01 : 0.03),
    findings: findings.replaceAll('|', '\r\n'),
    conclusion: conclusion.replaceAll('|', '\r\n'),
    isCritical: !!critical
  }))
})

export const reportedExams = (patient: Inpatient, now: Date) => recorded(examsOf(patient), patient, now)

/** The critical exams of these patients, the newest first. */
export const criticalExams = (patients: Inpatient[], now: Date) =>
  patients
    .flatMap(patient =>
      reportedExams(patient, now).flatMap(exam => (exam.isCritical ? { patient, exam } : []))
    )
    .sort((a, b) => +b.exam.time - +a.exam.time)
