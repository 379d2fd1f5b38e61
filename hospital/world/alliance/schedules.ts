import { dayText } from '../../dates'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { Department } from '../departments'
import type { Institution } from '../institution'
import type { Staff } from '../staff'

/** A place in the queue of a clinic. */
export interface Place {
  number: number
  /** 1 morning, 2 afternoon. */
  shift: 1 | 2
  /** "08:00-08:30" */
  time: string
}

/** A doctor's clinic on one day; without a doctor the department's general one. */
export interface Clinic {
  id: string
  day: string
  department: Department
  doctor?: Staff
  /** The doctor's staff number, '' for the general clinic. */
  code: string
  fee: number
  surcharge: number
  shifts: (1 | 2)[]
  /** The places that patients have not booked by themselves. */
  places: Place[]
}

/** A place booked through the app. */
interface Ticket {
  clinic: Clinic
  place: Place
  identity: string
  name: string
  password: string
  made: Date
  isReturned: boolean
  /** The member of staff who booked the place. */
  by?: Staff
}

export const ticketsOf = oncePer((_: Institution) => [] as Ticket[])

export const clinicDepartments = ({ departments }: Institution) =>
  departments.filter(({ kind, name }) => ['ward', 'clinic'].includes(kind) && !/^(重症|麻醉|急诊)/.test(name))

const clock = (halfHours: number) =>
  `${String(Math.floor(halfHours / 2)).padStart(2, '0')}:${halfHours % 2 ? 30 : '00'}`
const surcharges: Record<string, number> = { 主任医师: 20, 副主任医师: 10, 主治医师: 2 }

/** No clinics are held on Sundays. */
export function clinicsOn(institution: Institution, department: Department, day: string): Clinic[] {
  if (!new Date(`${day}T12:00`).getDay()) return []
  const random = new Random(`clinics ${institution.id} ${department.id} ${day}`)
  const doctors = institution.staff.filter(
    person =>
      person.department === department &&
      person.title in surcharges &&
      !person.community &&
      random.chance(0.6)
  )
  return [...doctors, undefined].map(doctor => {
    const shifts = doctor ? random.pick<(1 | 2)[]>([[1], [2], [1, 2]]) : ([1, 2] as (1 | 2)[])
    const taken = doctor?.title === '主任医师' ? 0.92 : 0.4
    const code = doctor?.number ?? ''
    return {
      id: `${department.id}${code}`,
      day,
      department,
      doctor,
      code,
      fee: 10,
      surcharge: surcharges[doctor?.title ?? ''] ?? 0,
      shifts,
      places: shifts.flatMap(placesOf).filter(() => !random.chance(taken))
    }
  })
}

/** Four places for every half hour, for three hours from 08:00 or 13:30. */
const placesOf = (shift: 1 | 2): Place[] =>
  Array.from({ length: 24 }, (_, index) => {
    const start = (shift === 1 ? 16 : 27) + Math.floor(index / 4)
    return { number: (shift - 1) * 24 + index + 1, shift, time: `${clock(start)}-${clock(start + 1)}` }
  })

export const ticketsFor = (institution: Institution, { id, day }: Clinic) =>
  ticketsOf(institution).filter(
    ({ clinic, isReturned }) => clinic.id === id && clinic.day === day && !isReturned
  )

export function freePlaces(institution: Institution, clinic: Clinic) {
  const booked = ticketsFor(institution, clinic).map(({ place }) => place.number)
  return clinic.places.filter(({ number }) => !booked.includes(number))
}

export const hasBegun = (day: string, { time }: Place, now: Date) =>
  day === dayText(now) ? time.slice(0, 5) < now.toTimeString().slice(0, 5) : day < dayText(now)

export function issueTicket(
  institution: Institution,
  booked: Omit<Ticket, 'password' | 'isReturned'>
): Ticket {
  const tickets = ticketsOf(institution)
  const password = new Random(`ticket ${institution.id} ${tickets.length}`).digits(6)
  tickets.push({ ...booked, password, isReturned: false })
  return tickets.at(-1)!
}
