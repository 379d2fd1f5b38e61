import { addDays, dayText } from '../../dates'
import { memoize } from '../../memoize'
import type { Patient } from '../patient'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { anaesthesiaByPattern, gradeByPattern, theatreCodeByDepartment } from './data/operations'
import { recentStaysOf } from './discharged'

export interface Operation {
  patient: Patient
  name: string
  date: Date
  theatreCode: string
  /** Position in the theatre's list of the day, from 1. */
  listPosition: number
  surgeon: Staff
  anaesthesia: string
  grade: string
  isEmergency: boolean
}

/** Done and planned, the earliest first. */
export const operationsOf = memoize((institution: Institution): Operation[] => {
  const lastPositionByList = new Map<string, number>()
  return recentStaysOf(institution)
    .flatMap(patient => (patient.operation ? [{ patient, ...patient.operation }] : []))
    .sort((a, b) => a.date.getTime() - b.date.getTime())
    .map(({ patient, name, date }) => {
      const theatreCode = theatreCodeByDepartment[patient.department.name] ?? '08'
      const listKey = `${dayText(date)} ${theatreCode}`
      const listPosition = (lastPositionByList.get(listKey) ?? 0) + 1
      lastPositionByList.set(listKey, listPosition)
      const findByName = (table: [RegExp, string][]) => table.find(([pattern]) => pattern.test(name))?.[1]
      const grade = findByName(gradeByPattern) ?? '三级'
      return {
        patient,
        name,
        date,
        theatreCode,
        listPosition,
        surgeon: grade === '四级' ? groupHeadOf(patient, institution) : patient.doctor,
        anaesthesia: findByName(anaesthesiaByPattern) ?? '全身麻醉',
        grade,
        isEmergency: date < addDays(patient.admittedAt, 0.25)
      }
    })
})

/** The head of the medical group that treats the patient. */
const groupHeadOf = ({ department, doctor }: Patient, { staff }: Institution) =>
  staff.find(person => person.department === department && person.group === doctor.group)!
