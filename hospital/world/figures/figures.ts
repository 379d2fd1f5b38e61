import { addDays, atHour, dayText } from '../../dates'
import { memoizePair, memoize } from '../../memoize'
import { Random } from '../../random'
import { hasWard, type Department } from '../departments'
import type { Institution } from '../institution'
import { dischargedPatientsOf, recentStaysOf } from '../lists/discharged'
import { operationsOf } from '../lists/operations'
import { isOnCampus } from '../lists/rows'
import { isSameDay } from './days'

// All that is counted on one day in one department. Money is in whole hundreds of 元, so that sums are exact.
const eventNames = [
  'admitted',
  'discharged',
  'operations',
  'third',
  'fourth',
  'keyhole',
  'fourthKeyhole'
] as const
const countNames = [
  ...eventNames,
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
export type Counts = Record<(typeof countNames)[number], number>
export type CareSetting = 'MZ' | 'ZY'
type EventName = (typeof eventNames)[number]

const MAX_LISTED_DAYS_AGO = 44

/** The times of all events in the hospital's lists, by event, department and day. */
const eventTimesOf = memoize((institution: Institution) => {
  const times = new Map<string, Date[]>()
  function addEvent(event: EventName, { id }: Department, date: Date) {
    const key = `${event} ${id} ${dayText(date)}`
    times.set(key, [...(times.get(key) ?? []), date])
  }
  for (const { department, admittedAt } of recentStaysOf(institution))
    addEvent('admitted', department, admittedAt)
  for (const { department, dischargedAt } of dischargedPatientsOf(institution))
    addEvent('discharged', department, dischargedAt)
  for (const { patient, date, grade, name } of operationsOf(institution)) {
    const isKeyhole = /镜|消融|介入/.test(name)
    const operationEvents = {
      operations: true,
      third: grade === '三级',
      fourth: grade === '四级',
      keyhole: isKeyhole
    }
    for (const [event, applies] of Object.entries({
      ...operationEvents,
      fourthKeyhole: operationEvents.fourth && isKeyhole
    }))
      if (applies) addEvent(event as EventName, patient.department, date)
  }
  return times
})

/** Counts of past days, cached because a report of the year needs ten thousand. */
const pastCountsOf = memoizePair((_: Institution, _one: Department) => new Map<number, Partial<Counts>>())

/** The figures of a hospital as they stand at one moment. */
export class Ledger {
  private readonly institution: Institution
  private readonly now: Date

  constructor({ institution, now }: { institution: Institution; now: Date }) {
    this.institution = institution
    this.now = now
  }

  /** Departments that see patients, on one campus or on all. */
  departments(campusNumber?: unknown) {
    return this.institution.departments.filter(
      department => ['ward', 'clinic'].includes(department.kind) && isOnCampus({ department }, campusNumber)
    )
  }

  wardDepartments(campusNumber?: unknown) {
    return this.departments(campusNumber).filter(hasWard)
  }

  sumCounts(departments: Department[], days: Date[]): Counts {
    const totalCounts = Object.fromEntries(countNames.map(name => [name, 0])) as Counts
    for (const day of days.filter(day => day <= this.now))
      for (const department of departments) {
        const counts = this.countsOf(department, day)
        for (const name of countNames) totalCounts[name] += counts[name] ?? 0
      }
    return totalCounts
  }

  private countsOf(department: Department, day: Date): Partial<Counts> {
    const countDay = () => ({
      ...this.countOutpatients(department, day),
      ...this.countInpatients(department, day)
    })
    if (addDays(day, 1) > this.now) return countDay()
    const countsByDay = pastCountsOf(this.institution, department)
    if (!countsByDay.has(day.getTime())) countsByDay.set(day.getTime(), countDay())
    return countsByDay.get(day.getTime())!
  }

  /** Figures grow from year to year. Today's are lower, because the day is not over yet. */
  private volumeFactorOn(day: Date) {
    const years = (day.getTime() - atHour(this.institution.worldStart, 0).getTime()) / (365 * 86_400_000)
    return 1.06 ** years * (isSameDay(day, this.now) ? (this.now.getHours() + 1) / 24 : 1)
  }

  private countOutpatients({ id, name }: Department, day: Date) {
    if (['重症医学科', '麻醉手术科'].includes(name)) return {}
    const departmentRandom = new Random(`clinic ${this.institution.id} ${id}`)
    const random = new Random(`clinic ${this.institution.id} ${id} ${dayText(day)}`)
    const isEmergency = name === '急诊医学科'
    const weekdayFactor = isEmergency ? 2.4 : [0.62, 1.2, 1.08, 1, 1.02, 0.95, 0.74][day.getDay()]
    const seasonFactor = 1 + 0.12 * Math.sin(day.getTime() / (departmentRandom.between(20, 60) * 86_400_000))
    const visits = Math.round(
      departmentRandom.between(60, 210) *
        weekdayFactor *
        seasonFactor *
        random.between(0.85, 1.15) *
        this.volumeFactorOn(day)
    )
    const [emergencyVisits, expertVisits, famousDoctorVisits] = (
      isEmergency ? [1, 0, 0] : [0, 0.28, 0.05]
    ).map(share => Math.round(visits * share))
    const [income, effectiveIncome, drugIncome, herbIncome] = inventIncome(
      visits * departmentRandom.between(2.4, 4.4),
      name,
      departmentRandom,
      random
    )
    return {
      visits,
      emergency: emergencyVisits,
      expert: expertVisits,
      famous: famousDoctorVisits,
      ordinary: visits - emergencyVisits - expertVisits - famousDoctorVisits,
      doctors: Math.ceil(visits / 40),
      MZincome: income,
      MZeffective: effectiveIncome,
      MZdrugs: drugIncome,
      MZherbs: herbIncome
    }
  }

  private countInpatients(department: Department, day: Date) {
    if (!hasWard(department)) return {}
    const { id, name, ward } = department
    const departmentRandom = new Random(`ward figures ${this.institution.id} ${id}`)
    const random = new Random(`ward figures ${this.institution.id} ${id} ${dayText(day)}`)
    const usualOccupiedBedCount = Math.min(
      Math.round(ward.occupiedBedCount * random.between(0.9, 1.06)),
      ward.totalBedCount
    )
    const occupiedBedCount = isSameDay(day, this.now) ? ward.occupiedBedCount : usualOccupiedBedCount
    const incomePerPatient = id.startsWith('1004') ? 62 : departmentRandom.between(11, 21)
    const [income, effectiveIncome, drugIncome, herbIncome] = inventIncome(
      occupiedBedCount * incomePerPatient * this.volumeFactorOn(day),
      name,
      departmentRandom,
      random
    )
    return {
      beds: ward.totalBedCount,
      occupied: occupiedBedCount,
      moved: random.integer(0, 1),
      ZYincome: income,
      ZYeffective: effectiveIncome,
      ZYdrugs: drugIncome,
      ZYherbs: herbIncome,
      ...this.countEvents(department, day, random)
    }
  }

  /** Counts from the hospital's lists. Days too old for a list get the varied counts of a similar day. */
  private countEvents({ id }: Department, day: Date, random: Random) {
    const daysAgo = Math.round(
      (atHour(this.institution.worldStart, 0).getTime() - day.getTime()) / 86_400_000
    )
    const isListed = daysAgo <= MAX_LISTED_DAYS_AGO
    const similarDaysAgo = daysAgo % 364 <= MAX_LISTED_DAYS_AGO ? daysAgo % 364 : 14 + (daysAgo % 14)
    const similarDay = dayText(isListed ? day : addDays(this.institution.worldStart, -similarDaysAgo))
    const variationFactor = isListed ? 1 : random.between(0.35, 1.55)
    const count = (event: EventName) =>
      (eventTimesOf(this.institution).get(`${event} ${id} ${similarDay}`) ?? []).filter(
        time => !isListed || time <= this.now
      ).length
    return Object.fromEntries(eventNames.map(event => [event, Math.round(count(event) * variationFactor)]))
  }
}

/** Income, what is left of it without drugs and materials, drugs, and the herbs among them. */
function inventIncome(usualIncome: number, departmentName: string, departmentRandom: Random, random: Random) {
  const income = usualIncome * random.between(0.88, 1.12)
  const herbIncome = income * (departmentName === '中医科' ? 0.26 : 0.012)
  const drugIncome = herbIncome + income * departmentRandom.between(0.2, 0.38) * random.between(0.88, 1.12)
  return [income, income * 0.88 - drugIncome, drugIncome, herbIncome].map(Math.round)
}

const roundToTwoDecimals = (value: number) => Number(value.toFixed(2))

export const toWanYuan = (hundredsOfYuan: number) => hundredsOfYuan / 100
export const percentOf = (part: number, whole: number) =>
  whole ? roundToTwoDecimals((part * 100) / whole) : 0
export const growthOf = (current: number, previous: number) =>
  previous ? percentOf(current - previous, previous) : current && 100

export const drugRatioOf = (counts: Counts, careSetting: CareSetting) =>
  percentOf(
    counts[`${careSetting}drugs`] - counts[`${careSetting}herbs`],
    counts[`${careSetting}income`] - counts[`${careSetting}herbs`]
  )
