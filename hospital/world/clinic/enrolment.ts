import { oncePer } from '../../oncePer'
import type { Staff } from '../staff'

/** A doctor's enrolment with the e-signature service. */
export interface Enrolment {
  /** '' not applied, "-1" under review, "0" approved, "1" certificate issued, "2" stamp set, "4" refused. */
  state: string
  reason: string
  application?: { phone: string; identity: string; category: string; certificate: string; made: Date }
}

const enrolments = oncePer((_: Staff): Enrolment => ({ state: '', reason: '' }))

/** The review takes a minute, and passes if the identity number is the one in the staff records. */
export function enrolmentOf(doctor: Staff, now: Date): Enrolment {
  const enrolment = enrolments(doctor)
  const { state, application } = enrolment
  if (state === '-1' && application && now.getTime() - application.made.getTime() > 60_000) {
    const isKnown = application.identity === doctor.identity
    Object.assign(enrolment, isKnown ? { state: '0' } : { state: '4', reason: '身份证号与人事档案不符' })
  }
  return enrolment
}
