import type { ListedPatient } from '../../../src/script/rows/patientLists'
import { dayText, timeText } from '../../dates'
import type { Department } from '../departments'
import type { Patient } from '../patient'
import { DAY_IN_MS } from '../record/stay'

/** What every list has of a patient. */
export const personFieldsOf = (patient: Patient) => ({
  BingRenXM: patient.name,
  XingBie: patient.sex,
  NianLing: patient.age,
  ChuangHao: patient.bed,
  BingAnHao: patient.recordNumber
})

/** `personFieldsOf`, and what is needed to open the record. */
export const recordFieldsOf = (patient: Patient, now: Date): ListedPatient => ({
  ...personFieldsOf(patient),
  BingRenID: patient.id,
  KeShiID: patient.department.id,
  KeShiMC: patient.department.name,
  BingQuID: patient.department.ward.id,
  RuYuanRQ: timeText(patient.admittedAt).replaceAll('-', '/'),
  RuYuanZD: patient.problems[0].illness,
  HuLiJB: patient.careLevel,
  ShouShuQK: patient.operation ? operationStateText(patient.operation.date, patient.dischargedAt ?? now) : '',
  WeiZhongQK: patient.condition,
  YingErID: patient.isNewborn ? patient.id : '0'
})

/** The day of the admission counts. */
export const daysInHospital = ({ admittedAt, dischargedAt }: Patient, now: Date) =>
  Math.trunc(((dischargedAt ?? now).getTime() - admittedAt.getTime()) / DAY_IN_MS) + 1

/** Whether a date lies between two days, both included: "yyyy-MM-dd", with or without a time of day. */
export const isWithin = (date: Date, firstDay: string, lastDay: string) =>
  dayText(date) >= firstDay.slice(0, 10) && dayText(date) <= lastDay.slice(0, 10)

/** True for all departments if no campus is given. */
export const isOnCampus = ({ department }: { department: Department }, campusNumber: unknown) =>
  !Number(campusNumber) || department.campusNumber === Number(campusNumber)

/** '' for an operation more than two weeks ago. */
export function operationStateText(date: Date, now: Date) {
  const midnightOf = (time: Date) => new Date(time.getFullYear(), time.getMonth(), time.getDate()).getTime()
  const daysSince = Math.round((midnightOf(now) - midnightOf(date)) / DAY_IN_MS)
  if (daysSince > 0) return daysSince > 14 ? '' : `术后${daysSince}天`
  return ['今日手术', '明日手术'][-daysSince] ?? '择期手术'
}
