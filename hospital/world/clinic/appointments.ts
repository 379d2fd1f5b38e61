import { addDays } from '../../dates'
import { oncePerPair } from '../../oncePer'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { outpatientsOf, type Outpatient } from './outpatients'

export const State = { booked: 0, refused: 1, consulting: 2, expired: 3, finished: 4, cancelled: 5 } as const
export type State = (typeof State)[keyof typeof State]

interface Message {
  /** The text, or where the picture is: a path below the hospital's address, or a whole address. */
  content: string
  isPicture?: boolean
  byDoctor: boolean
  time: Date
  isUnread?: boolean
}

/** An appointment of the online clinic. All lists share this object, so a new `state` shows in each. */
export interface OnlineAppointment {
  id: string
  /** 1 by text and picture, 2 repeat prescription; null for somebody whom the doctor has taken in by card. */
  kind: 1 | 2 | null
  state: State
  patient: Outpatient
  doctor: Staff
  department: { id: string; name: string }
  made: Date
  validUntil: Date
  /** Set when the doctor accepts. */
  visit?: { id: string; registrationId: string; began: Date }
  messages: Message[]
}

const { booked, refused, consulting, expired, finished, cancelled } = State

/** A doctor's sample appointments, the newest first: how many minutes ago each was requested, and its state. */
// prettier-ignore
const queue: [minutes: number, state: State][] = [
  [6, booked], [14, booked], [31, consulting], [47, booked], [66, consulting], [85, booked], [104, finished],
  [122, consulting], [150, cancelled], [171, finished], [1390, booked], [1445, finished], [1500, refused],
  [1560, finished], [1620, finished], [2900, expired], [2960, finished], [3010, finished], [3100, cancelled],
  [4300, finished], [4370, expired], [4420, finished], [5800, refused], [5860, finished], [5900, finished]
]

const after = (time: Date, minutes: number) => new Date(time.getTime() + minutes * 60_000)

const appointments = oncePerPair((institution: Institution, doctor: Staff): OnlineAppointment[] =>
  queue.map(([minutes, state], index) => {
    const patient = outpatientsOf(institution)[index]
    const made = after(institution.began, -minutes)
    const appointment = newAppointment(index, doctor, patient, made)
    if (state === consulting || state === finished) accept(appointment, after(made, 3))
    return { ...appointment, state, messages: talk(appointment, state) }
  })
)

/** A doctor's appointments, the newest first. Those not accepted in time expire. */
export function appointmentsOf(institution: Institution, doctor: Staff, now: Date): OnlineAppointment[] {
  const all = appointments(institution, doctor)
  for (const one of all) if (one.state === booked && one.validUntil < now) one.state = expired
  return all
}

export function newAppointment(
  position: number,
  doctor: Staff,
  patient: Outpatient,
  made: Date
): OnlineAppointment {
  return {
    id: `${doctor.number}${1001 + position}`,
    kind: patient.earlierVisit ? 2 : 1,
    state: booked,
    patient,
    doctor,
    department: doctor.department,
    made,
    validUntil: addDays(made, 2),
    messages: []
  }
}

export function accept(appointment: OnlineAppointment, now: Date) {
  appointment.state = consulting
  appointment.visit = { id: `52${appointment.id}`, registrationId: `GH${appointment.id}`, began: now }
  return appointment.visit
}

/** The messages so far. In an open consultation, doctors of a clinic department have not read the last one yet. */
function talk({ patient, doctor, made }: OnlineAppointment, state: State): Message[] {
  if (!patient.openId) return []
  const { talk, pictures = [] } = patient.complaint
  const texts = talk.slice(0, state === finished ? talk.length : state === consulting ? 3 : 1)
  const messages = texts.map((content, turn): Message => ({
    content,
    byDoctor: turn % 2 === 1,
    time: after(made, 1 + turn * turn * 2),
    isUnread: state === consulting && turn === 2 && doctor.department.kind === 'clinic'
  }))
  const shown = pictures.map(name => ({ ...messages[0], content: `files/clinic/${name}`, isPicture: true }))
  return messages.toSpliced(1, 0, ...shown)
}

export const unreadOf = ({ messages }: OnlineAppointment) => messages.filter(one => one.isUnread).length
