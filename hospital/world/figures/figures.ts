import { addDays, atHour, dayText } from '../../dates'
import { oncePerPair, oncePer } from '../../oncePer'
import { Random } from '../../random'
import { hasWard, type Department } from '../departments'
import type { Institution } from '../institution'
import { dischargedOf, staysOf } from '../lists/discharged'
import { operationsOf } from '../lists/operations'
import { isOnCampus } from '../lists/rows'
import { isSameDay } from './days'

// All that is counted on one day in one department. Money is in whole hundreds of 元, so that sums are exact.
const events = [
  'admitted',
  'discharged',
  'operations',
  'third',
  'fourth',
  'keyhole',
  'fourthKeyhole'
] as const
const counted = [
  ...events,
  ...(['ordinary', 'expert', 'famous', 'emergency', 'visits', 'doctors'] as const),
  ...([
    'MZincome',
    'MZeffective',
    'MZdrugs',
    'MZherbs',
    'ZYincome',
    'ZYeffective',
    'ZYdrugs',
    'ZYherbs'
  ] as const),
  ...(['beds', 'occupied', 'moved'] as const)
]
export type Counts = Record<(typeof counted)[number], number>
export type Area = 'MZ' | 'ZY'
type Event = (typeof events)[number]

const DAYS_LISTED = 44

/** The times of all events in the hospital's lists, by event, department and day. */
const listed = oncePer((institution: Institution) => {
  const times = new Map<string, Date[]>()
  function note(event: Event, { id }: Department, date: Date) {
    const key = `${event} ${id} ${dayText(date)}`
    times.set(key, [...(times.get(key) ?? []), date])
  }
  for (const { department, admitted } of staysOf(institution)) note('admitted', department, admitted)
  for (const { department, discharged } of dischargedOf(institution))
    note('discharged', department, discharged)
  for (const { patient, date, grade, name } of operationsOf(institution)) {
    const isKeyhole = /镜|消融|介入/.test(name)
    const kinds = { operations: true, third: grade === '三级', fourth: grade === '四级', keyhole: isKeyhole }
    for (const [event, holds] of Object.entries({ ...kinds, fourthKeyhole: kinds.fourth && isKeyhole }))
      if (holds) note(event as Event, patient.department, date)
  }
  return times
})

/** Counts of past days, cached because a report of the year needs ten thousand. */
const pastDays = oncePerPair((_: Institution, _one: Department) => new Map<number, Partial<Counts>>())

/** The figures of a hospital as they stand at one moment. */
export class Ledger {
  private readonly institution: Institution
  private readonly now: Date

  constructor({ institution, now }: { institution: Institution; now: Date }) {
    this.institution = institution
    this.now = now
  }

  /** Departments that see patients, on one campus or on all. */
  departments(campus?: unknown) {
    return this.institution.departments.filter(
      department => ['ward', 'clinic'].includes(department.kind) && isOnCampus({ department }, campus)
    )
  }

  wards(campus?: unknown) {
    return this.departments(campus).filter(hasWard)
  }

  total(departments: Department[], days: Date[]): Counts {
    const total = Object.fromEntries(counted.map(name => [name, 0])) as Counts
    for (const day of days.filter(day => day <= this.now))
      for (const department of departments) {
        const counts = this.countsOf(department, day)
        for (const name of counted) total[name] += counts[name] ?? 0
      }
    return total
  }

  private countsOf(department: Department, day: Date): Partial<Counts> {
    const count = () => ({ ...this.outpatients(department, day), ...this.inpatients(department, day) })
    if (addDays(day, 1) > this.now) return count()
    const days = pastDays(this.institution, department)
    if (!days.has(day.getTime())) days.set(day.getTime(), count())
    return days.get(day.getTime())!
  }

  /** Figures grow from year to year. Today's are lower, because the day is not over yet. */
  private volumeFactor(day: Date) {
    const years = (day.getTime() - atHour(this.institution.began, 0).getTime()) / (365 * 86_400_000)
    return 1.06 ** years * (isSameDay(day, this.now) ? (this.now.getHours() + 1) / 24 : 1)
  }

  private outpatients({ id, name }: Department, day: Date) {
    if (['重症医学科', '麻醉手术科'].includes(name)) return {}
    const perDepartment = new Random(`clinic ${this.institution.id} ${id}`)
    const random = new Random(`clinic ${this.institution.id} ${id} ${dayText(day)}`)
    const isEmergency = name === '急诊医学科'
    const weekday = isEmergency ? 2.4 : [0.62, 1.2, 1.08, 1, 1.02, 0.95, 0.74][day.getDay()]
    const season = 1 + 0.12 * Math.sin(day.getTime() / (perDepartment.between(20, 60) * 86_400_000))
    const visits = Math.round(
      perDepartment.between(60, 210) * weekday * season * random.between(0.85, 1.15) * this.volumeFactor(day)
    )
    const [emergency, expert, famous] = (isEmergency ? [1, 0, 0] : [0, 0.28, 0.05]).map(part =>
      Math.round(visits * part)
    )
    const [income, effective, drugs, herbs] = takings(
      visits * perDepartment.between(2.4, 4.4),
      name,
      perDepartment,
      random
    )
    return {
      visits,
      emergency,
      expert,
      famous,
      ordinary: visits - emergency - expert - famous,
      doctors: Math.ceil(visits / 40),
      MZincome: income,
      MZeffective: effective,
      MZdrugs: drugs,
      MZherbs: herbs
    }
  }

  private inpatients(department: Department, day: Date) {
    if (!hasWard(department)) return {}
    const { id, name, ward } = department
    const perDepartment = new Random(`ward figures ${this.institution.id} ${id}`)
    const random = new Random(`ward figures ${this.institution.id} ${id} ${dayText(day)}`)
    const usual = Math.min(Math.round(ward.patients * random.between(0.9, 1.06)), ward.beds)
    const occupied = isSameDay(day, this.now) ? ward.patients : usual
    const perDay = id.startsWith('1004') ? 62 : perDepartment.between(11, 21)
    const [income, effective, drugs, herbs] = takings(
      occupied * perDay * this.volumeFactor(day),
      name,
      perDepartment,
      random
    )
    return {
      beds: ward.beds,
      occupied,
      moved: random.whole(0, 1),
      ZYincome: income,
      ZYeffective: effective,
      ZYdrugs: drugs,
      ZYherbs: herbs,
      ...this.events(department, day, random)
    }
  }

  /** Counts from the hospital's lists. Days too old for a list get the varied counts of a similar day. */
  private events({ id }: Department, day: Date, random: Random) {
    const age = Math.round((atHour(this.institution.began, 0).getTime() - day.getTime()) / 86_400_000)
    const isListed = age <= DAYS_LISTED
    const similarAge = age % 364 <= DAYS_LISTED ? age % 364 : 14 + (age % 14)
    const similarDay = dayText(isListed ? day : addDays(this.institution.began, -similarAge))
    const factor = isListed ? 1 : random.between(0.35, 1.55)
    const count = (event: Event) =>
      (listed(this.institution).get(`${event} ${id} ${similarDay}`) ?? []).filter(
        time => !isListed || time <= this.now
      ).length
    return Object.fromEntries(events.map(event => [event, Math.round(count(event) * factor)]))
  }
}

/** Income, what is left of it without drugs and materials, drugs, and the herbs among them. */
function takings(usual: number, department: string, perDepartment: Random, random: Random) {
  const income = usual * random.between(0.88, 1.12)
  const herbs = income * (department === '中医科' ? 0.26 : 0.012)
  const drugs = herbs + income * perDepartment.between(0.2, 0.38) * random.between(0.88, 1.12)
  return [income, income * 0.88 - drugs, drugs, herbs].map(Math.round)
}

const rounded = (value: number) => Number(value.toFixed(2))

/** Turns hundreds of 元 into 万元. */
export const money = (hundreds: number) => hundreds / 100
export const percentOf = (part: number, whole: number) => (whole ? rounded((part * 100) / whole) : 0)
export const growthOf = (now: number, before: number) =>
  before ? percentOf(now - before, before) : now && 100

export const drugRatio = (counts: Counts, area: Area) =>
  percentOf(counts[`${area}drugs`] - counts[`${area}herbs`], counts[`${area}income`] - counts[`${area}herbs`])
