import type { VitalSignPoint, VitalSignSet } from '../../../src/script/rows/signs'
import { addDays, atHour, timeText } from '../../dates'
import { Random } from '../../random'
import type { Inpatient } from '../inpatient'
import { healthy, signsOfIllness, type Signs } from './data/signs'
import { DAY, endOfRecord } from './stay'

const daysOf = (patient: Inpatient, now: Date) => (+endOfRecord(patient, now) - +patient.admitted) / DAY

export const weeksOfSigns = (patient: Inpatient, now: Date) => Math.ceil(daysOf(patient, now) / 7)

/** Times of measurement in the last `weeks`, or all for 0: on admission, then daily at `hours`. */
export function measuredAt(patient: Inpatient, now: Date, weeks: number, hours: number[]): Date[] {
  const end = endOfRecord(patient, now)
  const days = Array.from({ length: Math.ceil(daysOf(patient, now)) + 1 }, (_, day) =>
    addDays(patient.admitted, day)
  )
  const later = days
    .flatMap(day => hours.map(hour => atHour(day, hour)))
    .filter(time => time > patient.admitted)
  return [patient.admitted, ...later].filter(
    time => time <= end && (!weeks || +end - +time < weeks * 7 * DAY)
  )
}

const spread: Signs = { temperature: 0.25, pulse: 5, breathing: 1.4, systolic: 7, diastolic: 5, glucose: 1.2 }
const ofChild: Partial<Signs> = { pulse: 104, breathing: 25, systolic: 96, diastolic: 60 }
const ofNewborn: Partial<Signs> = { temperature: 36.8, pulse: 136, breathing: 44 }

const ofDying: Partial<Signs> = { temperature: 38.4, pulse: 138, breathing: 32, systolic: 72, diastolic: 42 }

const illValue = ({ problems }: Inpatient, name: keyof Signs) =>
  problems.map(({ illness }) => signsOfIllness[illness]?.[name]).find(Boolean)

/** What a nurse measures at that time. */
export function signAt(patient: Inpatient, name: keyof Signs, time: Date): string {
  const isChild = +time - +patient.birth < 10 * 365 * DAY
  const well = { ...healthy, ...(patient.isNewborn ? ofNewborn : isChild && ofChild) }[name]
  const illness =
    ((illValue(patient, name) ?? well) - well) * Math.exp((+patient.admitted - +time) / DAY / 2.5)
  const nearEnd = patient.hasDied ? Math.exp((+time - +patient.discharged!) / DAY) : 0
  const decline = ((ofDying[name] ?? well) - well - illness) * nearEnd
  const chance = new Random(`${name} ${patient.empi} ${+time}`).between(-1, 1) * spread[name]
  return (well + illness + decline + chance).toFixed(name === 'temperature' || name === 'glucose' ? 1 : 0)
}

/** The local time in seconds, as if it were UTC. */
const seconds = (time: Date) => time.getTime() / 1000 - time.getTimezoneOffset() * 60
/** "MM.dd HH" */
const hourText = (time: Date) => timeText(time).slice(5, 13).replace('-', '.')
const dateText = (time: Date) => timeText(time).slice(5, 10)

const pressureHours = [6, 18]

/** The readings of the last weeks, the oldest first. */
export function vitalSigns(patient: Inpatient, now: Date, weeks: number): VitalSignSet {
  const { care, isNewborn, problems, admitted, empi } = patient
  const at = (...hours: number[]) => measuredAt(patient, now, weeks, hours)
  const daily = (hour: number) => at(hour).filter(time => time > admitted)
  const readings = (name: keyof Signs, times: Date[], x: (time: Date) => string | number): VitalSignPoint[] =>
    times.map(time => ({ XShuZhi: x(time), ShuZhi: signAt(patient, name, time) }))

  const rounds = care < 2 ? at(6, 10, 14, 18) : at(6, 14)
  const CaiJiFS = isNewborn ? '3' : care === 0 ? '4' : '2'
  const glucoseAt = (...hours: number[]) => (illValue(patient, 'glucose') ? at(...hours) : [])
  const sheetAt = (hour: number) => (problems[0].illness.includes('糖尿病') ? daily(hour) : [])
  const ketones = (times: Date[]) =>
    times.map(time => ({
      XShuZhi: dateText(time),
      ShuZhi: (1.8 * Math.exp((+admitted - +time) / DAY)).toFixed(1)
    }))
  const fasting = (point: VitalSignPoint) => ({ ...point, CaiJiFS: '空腹' })
  const fluid = (name: string, least: number) =>
    (care < 2 && !isNewborn ? daily(7) : []).map(time => ({
      XShuZhi: seconds(time),
      ShuZhi: String(least + new Random(`${name} ${empi} ${+time}`).whole(0, 10) * 50)
    }))

  return {
    TiWenList: readings('temperature', rounds, seconds).map(point => ({ ...point, CaiJiFS })),
    MaiBoList: readings('pulse', rounds, seconds),
    HuXiList: readings('breathing', at(6, 14), hourText),
    XueTangList: readings('glucose', glucoseAt(6, 20), hourText),
    XueYaList: (isNewborn ? [] : at(...pressureHours)).map(time => ({
      XShuZhi: hourText(time),
      ShuZhi: `${signAt(patient, 'systolic', time)},${signAt(patient, 'diastolic', time)}`
    })),
    ZongRuLiangList: fluid('intake', 1500),
    ZongChuLiangList: fluid('output', 1600),
    TangNiaoZXTList: readings('glucose', sheetAt(6), dateText).map(fasting),
    TangNiaoZTTList: ketones(sheetAt(6)).map(fasting),
    TangNiaoLXTList: readings('glucose', sheetAt(12), dateText),
    TangNiaoLTTList: ketones(sheetAt(12))
  }
}

/** `vitalSigns` in the form of the older request: five lists, pulses with their rhythm, pressure times in seconds. */
export function olderVitalSigns(patient: Inpatient, now: Date, weeks: number): VitalSignSet {
  const { TiWenList, MaiBoList, HuXiList, XueTangList, XueYaList } = vitalSigns(patient, now, weeks)
  const XinLvBZ = patient.problems.some(({ illness }) => illness === '心房颤动') ? '1' : '0'
  const times = measuredAt(patient, now, weeks, pressureHours)
  return {
    TiWenList,
    MaiBoList: MaiBoList?.map(point => ({ ...point, XinLvBZ })),
    HuXiList,
    XueTangList,
    XueYaList: XueYaList?.map(({ ShuZhi }, position) => ({
      XShuZhi: seconds(times[position]),
      ShuZhi: String(ShuZhi).replace(',', '/')
    }))
  }
}
