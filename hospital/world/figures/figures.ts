import { addDays, atHour, dayText } from '../../dates'
import { ofBoth, ofEach } from '../../ofEach'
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

/** When the events of the hospital's lists were, by event, department and day. */
const listed = ofEach((institution: Institution) => {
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
    const is = { operations: true, third: grade === '三级', fourth: grade === '四级', keyhole: isKeyhole }
    for (const [event, holds] of Object.entries({ ...is, fourthKeyhole: is.fourth && isKeyhole }))
      if (holds) note(event as Event, patient.department, date)
  }
  return times
})

/** Counted once: a report of the year adds up ten thousand of them. */
const pastDays = ofBoth((_: Institution, _one: Department) => new Map<number, Partial<Counts>>())

/** The figures of a hospital as they stand at one moment. */
export class Ledger {
  private readonly institution: Institution
  private readonly now: Date

  constructor({ institution, now }: { institution: Institution; now: Date }) {
    this.institution = institution
    this.now = now
  }

  /** Those that see patients; without a campus, of all. */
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
        const own = this.countsOf(department, day)
        for (const name of counted) total[name] += own[name] ?? 0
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

  /** The hospital grows from year to year, and today is not over yet. */
  private level(day: Date) {
    const years = (day.getTime() - atHour(this.institution.began, 0).getTime()) / (365 * 86_400_000)
    return 1.06 ** years * (isSameDay(day, this.now) ? (this.now.getHours() + 1) / 24 : 1)
  }

  private outpatients({ id, name }: Department, day: Date) {
    if (['重症医学科', '麻醉手术科'].includes(name)) return {}
    const own = new Random(`clinic ${this.institution.id} ${id}`)
    const random = new Random(`clinic ${this.institution.id} ${id} ${dayText(day)}`)
    const isEmergency = name === '急诊医学科'
    const weekday = isEmergency ? 2.4 : [0.62, 1.2, 1.08, 1, 1.02, 0.95, 0.74][day.getDay()]
    const season = 1 + 0.12 * Math.sin(day.getTime() / (own.between(20, 60) * 86_400_000))
    const visits = Math.round(
      own.between(60, 210) * weekday * season * random.between(0.85, 1.15) * this.level(day)
    )
    const [emergency, expert, famous] = (isEmergency ? [1, 0, 0] : [0, 0.28, 0.05]).map(part =>
      Math.round(visits * part)
    )
    const [income, effective, drugs, herbs] = takings(visits * own.between(2.4, 4.4), name, own, random)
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
    const own = new Random(`ward figures ${this.institution.id} ${id}`)
    const random = new Random(`ward figures ${this.institution.id} ${id} ${dayText(day)}`)
    const usual = Math.min(Math.round(ward.patients * random.between(0.9, 1.06)), ward.beds)
    const occupied = isSameDay(day, this.now) ? ward.patients : usual
    const perDay = id.startsWith('1004') ? 62 : own.between(11, 21)
    const [income, effective, drugs, herbs] = takings(occupied * perDay * this.level(day), name, own, random)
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

  /** What the lists show; a day before those is much like one of theirs. */
  private events({ id }: Department, day: Date, random: Random) {
    const age = Math.round((atHour(this.institution.began, 0).getTime() - day.getTime()) / 86_400_000)
    const isListed = age <= DAYS_LISTED
    const likeAge = age % 364 <= DAYS_LISTED ? age % 364 : 14 + (age % 14)
    const like = dayText(isListed ? day : addDays(this.institution.began, -likeAge))
    const factor = isListed ? 1 : random.between(0.35, 1.55)
    const count = (event: Event) =>
      (listed(this.institution).get(`${event} ${id} ${like}`) ?? []).filter(
        time => !isListed || time <= this.now
      ).length
    return Object.fromEntries(events.map(event => [event, Math.round(count(event) * factor)]))
  }
}

/** Income, what is left of it without drugs and materials, drugs, and the herbs among them. */
function takings(usual: number, department: string, own: Random, random: Random) {
  const income = usual * random.between(0.88, 1.12)
  const herbs = income * (department === '中医科' ? 0.26 : 0.012)
  const drugs = herbs + income * own.between(0.2, 0.38) * random.between(0.88, 1.12)
  return [income, income * 0.88 - drugs, drugs, herbs].map(Math.round)
}

const rounded = (value: number) => Number(value.toFixed(2))

/** In 万元. */
export const money = (hundreds: number) => hundreds / 100
export const percentOf = (part: number, whole: number) => (whole ? rounded((part * 100) / whole) : 0)
export const growthOf = (now: number, before: number) =>
  before ? percentOf(now - before, before) : now && 100

export const drugRatio = (counts: Counts, area: Area) =>
  percentOf(counts[`${area}drugs`] - counts[`${area}herbs`], counts[`${area}income`] - counts[`${area}herbs`])
