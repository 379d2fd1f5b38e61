import type { ListedPatient } from '../../../src/script/rows/patientLists'
import { dayText, timeText } from '../../dates'
import type { Department } from '../departments'
import type { Inpatient } from '../inpatient'
import { operationState } from './patientRow'

/** What every list says of a patient. */
export const personFields = (patient: Inpatient) => ({
  BingRenXM: patient.name,
  XingBie: patient.sex,
  NianLing: patient.age,
  ChuangHao: patient.bed,
  BingAnHao: patient.recordNumber
})

/** The same with all that a record is opened with. */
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
  Math.trunc(((discharged ?? now).getTime() - admitted.getTime()) / 86_400_000) + 1

/** From the first day to the last, each "yyyy-MM-dd" with or without a time of day. */
export const isWithin = (date: Date, first: string, last: string) =>
  dayText(date) >= first.slice(0, 10) && dayText(date) <= last.slice(0, 10)

/** Without a campus, all are meant. */
export const isOnCampus = ({ department }: { department: Department }, campus: unknown) =>
  !Number(campus) || department.campus === Number(campus)
