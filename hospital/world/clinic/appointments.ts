import { addDays } from '../../dates'
import { memoizePair } from '../../memoize'
import type { Institution } from '../institution'
import type { Staff } from '../staff'
import { outpatientsOf, type Outpatient } from './outpatients'

export const AppointmentState = {
  booked: 0,
  refused: 1,
  consulting: 2,
  expired: 3,
  finished: 4,
  cancelled: 5
} as const
export type AppointmentState = (typeof AppointmentState)[keyof typeof AppointmentState]

interface Message {
  /** The text, or where the picture is: a path below the hospital's address, or a whole address. */
  content: string
  isPicture?: boolean
  isFromDoctor: boolean
  time: Date
  isUnread?: boolean
}

/** An appointment of the online clinic. All lists share this object, so a new `state` shows in each. */
export interface OnlineAppointment {
  id: string
  /** 1 by text and picture, 2 repeat prescription; null for somebody whom the doctor has taken in by card. */
  requestKind: 1 | 2 | null
  state: AppointmentState
  patient: Outpatient
  doctor: Staff
  department: { id: string; name: string }
  createdAt: Date
  validUntil: Date
  /** Set when the doctor accepts. */
  visit?: { id: string; registrationId: string; startedAt: Date }
  messages: Message[]
}

const { booked, refused, consulting, expired, finished, cancelled } = AppointmentState

/** A doctor's sample appointments, the newest first: how many minutes ago each was requested, and its state. */
// prettier-ignore
const sampleAppointments: [minutes: number, state: AppointmentState][] = [
  [6, booked], [14, booked], [31, consulting], [47, booked], [66, consulting], [85, booked], [104, finished],
  [122, consulting], [150, cancelled], [171, finished], [1390, booked], [1445, finished], [1500, refused],
  [1560, finished], [1620, finished], [2900, expired], [2960, finished], [3010, finished], [3100, cancelled],
  [4300, finished], [4370, expired], [4420, finished], [5800, refused], [5860, finished], [5900, finished]
]

const addMinutes = (time: Date, minutes: number) => new Date(time.getTime() + minutes * 60_000)

const storedAppointmentsOf = memoizePair((institution: Institution, doctor: Staff): OnlineAppointment[] =>
  sampleAppointments.map(([minutesAgo, state], index) => {
    const patient = outpatientsOf(institution)[index]
    const createdAt = addMinutes(institution.worldStart, -minutesAgo)
    const appointment = createAppointment(index, doctor, patient, createdAt)
    if (state === consulting || state === finished) acceptAppointment(appointment, addMinutes(createdAt, 3))
    return { ...appointment, state, messages: createSampleMessages(appointment, state) }
  })
)

/** A doctor's appointments, the newest first. Those not accepted in time expire. */
export function appointmentsOf(institution: Institution, doctor: Staff, now: Date): OnlineAppointment[] {
  const doctorAppointments = storedAppointmentsOf(institution, doctor)
  for (const appointment of doctorAppointments)
    if (appointment.state === booked && appointment.validUntil < now) appointment.state = expired
  return doctorAppointments
}

export function createAppointment(
  index: number,
  doctor: Staff,
  patient: Outpatient,
  createdAt: Date
): OnlineAppointment {
  return {
    id: `${doctor.staffNumber}${1001 + index}`,
    requestKind: patient.earlierVisit ? 2 : 1,
    state: booked,
    patient,
    doctor,
    department: doctor.department,
    createdAt,
    validUntil: addDays(createdAt, 2),
    messages: []
  }
}

export function acceptAppointment(appointment: OnlineAppointment, now: Date) {
  appointment.state = consulting
  appointment.visit = { id: `52${appointment.id}`, registrationId: `GH${appointment.id}`, startedAt: now }
  return appointment.visit
}

/** The messages so far. In an open visit, doctors of a clinic department have not read the last one yet. */
function createSampleMessages(
  { patient, doctor, createdAt }: OnlineAppointment,
  state: AppointmentState
): Message[] {
  if (!patient.openId) return []
  const { conversation, pictureNames = [] } = patient.outpatientCase
  const texts = conversation.slice(0, state === finished ? conversation.length : state === consulting ? 3 : 1)
  const messages = texts.map((content, index): Message => ({
    content,
    isFromDoctor: index % 2 === 1,
    time: addMinutes(createdAt, 1 + index * index * 2),
    isUnread: state === consulting && index === 2 && doctor.department.kind === 'clinic'
  }))
  const pictureMessages = pictureNames.map(name => ({
    ...messages[0],
    content: `files/clinic/${name}`,
    isPicture: true
  }))
  return messages.toSpliced(1, 0, ...pictureMessages)
}

export const unreadCountOf = ({ messages }: OnlineAppointment) =>
  messages.filter(message => message.isUnread).length
