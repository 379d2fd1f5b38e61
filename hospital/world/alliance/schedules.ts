import { dayText } from '../../dates'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { Department } from '../departments'
import type { Institution } from '../institution'
import type { Staff } from '../staff'

/** A place in the queue of a clinic. */
export interface Slot {
  queueNumber: number
  /** 1 morning, 2 afternoon. */
  shift: 1 | 2
  /** "08:00-08:30" */
  timeRange: string
}

/** A doctor's clinic on one day; without a doctor the department's general one. */
export interface ClinicSession {
  id: string
  day: string
  department: Department
  doctor?: Staff
  /** The doctor's staff number, '' for the general clinic. */
  doctorNumber: string
  fee: number
  surcharge: number
  shifts: (1 | 2)[]
  /** The places that patients have not booked by themselves. */
  slots: Slot[]
}

/** A place booked through the app. */
interface Ticket {
  session: ClinicSession
  slot: Slot
  identity: string
  name: string
  password: string
  createdAt: Date
  isReturned: boolean
  /** The member of staff who booked the place. */
  bookedBy?: Staff
}

export const ticketsOf = memoize((_: Institution) => [] as Ticket[])

export const clinicDepartmentsOf = ({ departments }: Institution) =>
  departments.filter(({ kind, name }) => ['ward', 'clinic'].includes(kind) && !/^(重症|麻醉|急诊)/.test(name))

const clockText = (halfHours: number) =>
  `${String(Math.floor(halfHours / 2)).padStart(2, '0')}:${halfHours % 2 ? 30 : '00'}`
const surchargeByTitle: Record<string, number> = { 主任医师: 20, 副主任医师: 10, 主治医师: 2 }

/** No clinics are held on Sundays. */
export function clinicSessionsOn(
  institution: Institution,
  department: Department,
  day: string
): ClinicSession[] {
  if (!new Date(`${day}T12:00`).getDay()) return []
  const random = new Random(`clinics ${institution.id} ${department.id} ${day}`)
  const doctors = institution.staff.filter(
    person =>
      person.department === department &&
      person.title in surchargeByTitle &&
      !person.communityId &&
      random.chance(0.6)
  )
  return [...doctors, undefined].map(doctor => {
    const shifts = doctor ? random.pick<(1 | 2)[]>([[1], [2], [1, 2]]) : ([1, 2] as (1 | 2)[])
    const bookedShare = doctor?.title === '主任医师' ? 0.92 : 0.4
    const doctorNumber = doctor?.staffNumber ?? ''
    return {
      id: `${department.id}${doctorNumber}`,
      day,
      department,
      doctor,
      doctorNumber,
      fee: 10,
      surcharge: surchargeByTitle[doctor?.title ?? ''] ?? 0,
      shifts,
      slots: shifts.flatMap(slotsOfShift).filter(() => !random.chance(bookedShare))
    }
  })
}

/** Four places for every half hour, for three hours from 08:00 or 13:30. */
const slotsOfShift = (shift: 1 | 2): Slot[] =>
  Array.from({ length: 24 }, (_, index) => {
    const startHalfHour = (shift === 1 ? 16 : 27) + Math.floor(index / 4)
    return {
      queueNumber: (shift - 1) * 24 + index + 1,
      shift,
      timeRange: `${clockText(startHalfHour)}-${clockText(startHalfHour + 1)}`
    }
  })

export const activeTicketsFor = (institution: Institution, { id, day }: ClinicSession) =>
  ticketsOf(institution).filter(
    ({ session, isReturned }) => session.id === id && session.day === day && !isReturned
  )

export function findFreeSlots(institution: Institution, session: ClinicSession) {
  const bookedQueueNumbers = activeTicketsFor(institution, session).map(({ slot }) => slot.queueNumber)
  return session.slots.filter(({ queueNumber: number }) => !bookedQueueNumbers.includes(number))
}

export const hasSlotBegun = (day: string, { timeRange }: Slot, now: Date) =>
  day === dayText(now) ? timeRange.slice(0, 5) < now.toTimeString().slice(0, 5) : day < dayText(now)

export function issueTicket(
  institution: Institution,
  booking: Omit<Ticket, 'password' | 'isReturned'>
): Ticket {
  const tickets = ticketsOf(institution)
  const password = new Random(`ticket ${institution.id} ${tickets.length}`).digits(6)
  tickets.push({ ...booking, password, isReturned: false })
  return tickets.at(-1)!
}
