import type { VitalSignPoint, VitalSignSet } from '../../../src/script/rows/signs'
import { addDays, atHour, timeText } from '../../dates'
import { Random } from '../../random'
import type { Patient } from '../patient'
import { healthySigns, signsOfIllness, type VitalSigns } from './data/signs'
import { DAY_IN_MS, endOfRecord } from './stay'

const stayInDays = (patient: Patient, now: Date) =>
  (+endOfRecord(patient, now) - +patient.admittedAt) / DAY_IN_MS

export const stayWeekCountOf = (patient: Patient, now: Date) => Math.ceil(stayInDays(patient, now) / 7)

/** Times of measurement in the last `weeks`, or all for 0: on admission, then daily at `hours`. */
export function measurementTimesOf(patient: Patient, now: Date, weeks: number, hours: number[]): Date[] {
  const recordEnd = endOfRecord(patient, now)
  const days = Array.from({ length: Math.ceil(stayInDays(patient, now)) + 1 }, (_, day) =>
    addDays(patient.admittedAt, day)
  )
  const laterTimes = days
    .flatMap(day => hours.map(hour => atHour(day, hour)))
    .filter(time => time > patient.admittedAt)
  return [patient.admittedAt, ...laterTimes].filter(
    time => time <= recordEnd && (!weeks || +recordEnd - +time < weeks * 7 * DAY_IN_MS)
  )
}

const vitalSignVariation: VitalSigns = {
  temperature: 0.25,
  pulse: 5,
  breathing: 1.4,
  systolic: 7,
  diastolic: 5,
  glucose: 1.2
}
const childSigns: Partial<VitalSigns> = { pulse: 104, breathing: 25, systolic: 96, diastolic: 60 }
const newbornSigns: Partial<VitalSigns> = { temperature: 36.8, pulse: 136, breathing: 44 }

const dyingSigns: Partial<VitalSigns> = {
  temperature: 38.4,
  pulse: 138,
  breathing: 32,
  systolic: 72,
  diastolic: 42
}

const illnessValueOf = ({ problems }: Patient, name: keyof VitalSigns) =>
  problems.map(({ illness }) => signsOfIllness[illness]?.[name]).find(Boolean)

/** What a nurse measures at that time. */
export function vitalSignAt(patient: Patient, name: keyof VitalSigns, time: Date): string {
  const isChild = +time - +patient.birth < 10 * 365 * DAY_IN_MS
  const healthyValue = { ...healthySigns, ...(patient.isNewborn ? newbornSigns : isChild && childSigns) }[
    name
  ]
  const illnessDeviation =
    ((illnessValueOf(patient, name) ?? healthyValue) - healthyValue) *
    Math.exp((+patient.admittedAt - +time) / DAY_IN_MS / 2.5)
  const dyingFactor = patient.hasDied ? Math.exp((+time - +patient.dischargedAt!) / DAY_IN_MS) : 0
  const dyingDeviation = ((dyingSigns[name] ?? healthyValue) - healthyValue - illnessDeviation) * dyingFactor
  const randomDeviation =
    new Random(`${name} ${patient.empi} ${+time}`).between(-1, 1) * vitalSignVariation[name]
  return (healthyValue + illnessDeviation + dyingDeviation + randomDeviation).toFixed(
    name === 'temperature' || name === 'glucose' ? 1 : 0
  )
}

/** The local time in seconds, as if it were UTC. */
const toLocalSeconds = (time: Date) => time.getTime() / 1000 - time.getTimezoneOffset() * 60
/** "MM.dd HH" */
const hourText = (time: Date) => timeText(time).slice(5, 13).replace('-', '.')
const dateText = (time: Date) => timeText(time).slice(5, 10)

const bloodPressureHours = [6, 18]

/** The readings of the last weeks, the oldest first. */
export function vitalSignsOf(patient: Patient, now: Date, weeks: number): VitalSignSet {
  const { careLevel, isNewborn, problems, admittedAt, empi } = patient
  const measurementTimesAt = (...hours: number[]) => measurementTimesOf(patient, now, weeks, hours)
  const dailyTimesAt = (hour: number) => measurementTimesAt(hour).filter(time => time > admittedAt)
  const toPoints = (
    name: keyof VitalSigns,
    times: Date[],
    toX: (time: Date) => string | number
  ): VitalSignPoint[] => times.map(time => ({ XShuZhi: toX(time), ShuZhi: vitalSignAt(patient, name, time) }))

  const nursingRoundTimes = careLevel < 2 ? measurementTimesAt(6, 10, 14, 18) : measurementTimesAt(6, 14)
  const CaiJiFS = isNewborn ? '3' : careLevel === 0 ? '4' : '2'
  const glucoseTimesAt = (...hours: number[]) =>
    illnessValueOf(patient, 'glucose') ? measurementTimesAt(...hours) : []
  const diabetesSheetTimesAt = (hour: number) =>
    problems[0].illness.includes('糖尿病') ? dailyTimesAt(hour) : []
  const toKetonePoints = (times: Date[]) =>
    times.map(time => ({
      XShuZhi: dateText(time),
      ShuZhi: (1.8 * Math.exp((+admittedAt - +time) / DAY_IN_MS)).toFixed(1)
    }))
  const markFasting = (point: VitalSignPoint) => ({ ...point, CaiJiFS: '空腹' })
  const inventFluidPoints = (name: string, minimum: number) =>
    (careLevel < 2 && !isNewborn ? dailyTimesAt(7) : []).map(time => ({
      XShuZhi: toLocalSeconds(time),
      ShuZhi: String(minimum + new Random(`${name} ${empi} ${+time}`).integer(0, 10) * 50)
    }))

  return {
    TiWenList: toPoints('temperature', nursingRoundTimes, toLocalSeconds).map(point => ({
      ...point,
      CaiJiFS
    })),
    MaiBoList: toPoints('pulse', nursingRoundTimes, toLocalSeconds),
    HuXiList: toPoints('breathing', measurementTimesAt(6, 14), hourText),
    XueTangList: toPoints('glucose', glucoseTimesAt(6, 20), hourText),
    XueYaList: (isNewborn ? [] : measurementTimesAt(...bloodPressureHours)).map(time => ({
      XShuZhi: hourText(time),
      ShuZhi: `${vitalSignAt(patient, 'systolic', time)},${vitalSignAt(patient, 'diastolic', time)}`
    })),
    ZongRuLiangList: inventFluidPoints('intake', 1500),
    ZongChuLiangList: inventFluidPoints('output', 1600),
    TangNiaoZXTList: toPoints('glucose', diabetesSheetTimesAt(6), dateText).map(markFasting),
    TangNiaoZTTList: toKetonePoints(diabetesSheetTimesAt(6)).map(markFasting),
    TangNiaoLXTList: toPoints('glucose', diabetesSheetTimesAt(12), dateText),
    TangNiaoLTTList: toKetonePoints(diabetesSheetTimesAt(12))
  }
}

/**
 * `vitalSignsOf` in the form of the older request: five lists, pulses with their rhythm, pressure times in seconds.
 */
export function vitalSignsInOldFormat(patient: Patient, now: Date, weeks: number): VitalSignSet {
  const { TiWenList, MaiBoList, HuXiList, XueTangList, XueYaList } = vitalSignsOf(patient, now, weeks)
  const XinLvBZ = patient.problems.some(({ illness }) => illness === '心房颤动') ? '1' : '0'
  const times = measurementTimesOf(patient, now, weeks, bloodPressureHours)
  return {
    TiWenList,
    MaiBoList: MaiBoList?.map(point => ({ ...point, XinLvBZ })),
    HuXiList,
    XueTangList,
    XueYaList: XueYaList?.map(({ ShuZhi }, position) => ({
      XShuZhi: toLocalSeconds(times[position]),
      ShuZhi: String(ShuZhi).replace(',', '/')
    }))
  }
}
