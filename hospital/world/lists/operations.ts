import { addDays, dayText } from '../../dates'
import { oncePer } from '../../oncePer'
import type { Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { anaesthesias, grades, theatreCodes } from './data/operations'
import { staysOf } from './discharged'

export interface Operation {
  patient: Inpatient
  name: string
  date: Date
  theatre: string
  /** Position in the theatre's list of the day, from 1. */
  turn: number
  surgeon: Staff
  anaesthesia: string
  grade: string
  isEmergency: boolean
}

/** Done and planned, the earliest first. */
export const operationsOf = oncePer((institution: Institution): Operation[] => {
  const turns = new Map<string, number>()
  return staysOf(institution)
    .flatMap(patient => (patient.operation ? [{ patient, ...patient.operation }] : []))
    .sort((a, b) => a.date.getTime() - b.date.getTime())
    .map(({ patient, name, date }) => {
      const theatre = theatreCodes[patient.department.name] ?? '08'
      const list = `${dayText(date)} ${theatre}`
      const turn = (turns.get(list) ?? 0) + 1
      turns.set(list, turn)
      const byName = (table: [RegExp, string][]) => table.find(([words]) => words.test(name))?.[1]
      const grade = byName(grades) ?? '三级'
      return {
        patient,
        name,
        date,
        theatre,
        turn,
        surgeon: grade === '四级' ? seniorOf(patient, institution) : patient.doctor,
        anaesthesia: byName(anaesthesias) ?? '全身麻醉',
        grade,
        isEmergency: date < addDays(patient.admitted, 0.25)
      }
    })
})

/** The head of the medical group that treats the patient. */
const seniorOf = ({ department, doctor }: Inpatient, { staff }: Institution) =>
  staff.find(person => person.department === department && person.group === doctor.group)!
