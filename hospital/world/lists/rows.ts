import type { ListedPatient } from '../../../src/script/rows/patientLists'
import { dayText, timeText } from '../../dates'
import type { Department } from '../departments'
import type { Inpatient } from '../inpatient'
import { DAY } from '../record/stay'

/** What every list has of a patient. */
export const personFields = (patient: Inpatient) => ({
  BingRenXM: patient.name,
  XingBie: patient.sex,
  NianLing: patient.age,
  ChuangHao: patient.bed,
  BingAnHao: patient.recordNumber
})

/** `personFields`, and what is needed to open the record. */
export const recordFields = (patient: Inpatient, now: Date): ListedPatient => ({
  ...personFields(patient),
  BingRenID: patient.id,
  KeShiID: patient.department.id,
  KeShiMC: patient.department.name,
  BingQuID: patient.department.ward.id,
  RuYuanRQ: timeText(patient.admitted).replaceAll('-', '/'),
  RuYuanZD: patient.problems[0].illness,
  HuLiJB: patient.care,
  ShouShuQK: patient.operation ? operationState(patient.operation.date, patient.discharged ?? now) : '',
  WeiZhongQK: patient.condition,
  YingErID: patient.isNewborn ? patient.id : '0'
})

/** The day of the admission counts. */
export const daysInHospital = ({ admitted, discharged }: Inpatient, now: Date) =>
  Math.trunc(((discharged ?? now).getTime() - admitted.getTime()) / DAY) + 1

/** Whether a date lies between two days, both included: "yyyy-MM-dd", with or without a time of day. */
export const isWithin = (date: Date, first: string, last: string) =>
  dayText(date) >= first.slice(0, 10) && dayText(date) <= last.slice(0, 10)

/** True for all departments if no campus is given. */
export const isOnCampus = ({ department }: { department: Department }, campus: unknown) =>
  !Number(campus) || department.campus === Number(campus)

/** '' for an operation more than two weeks ago. */
export function operationState(date: Date, now: Date) {
  const day = (time: Date) => new Date(time.getFullYear(), time.getMonth(), time.getDate()).getTime()
  const passed = Math.round((day(now) - day(date)) / DAY)
  if (passed > 0) return passed > 14 ? '' : `术后${passed}天`
  return ['今日手术', '明日手术'][-passed] ?? '择期手术'
}
