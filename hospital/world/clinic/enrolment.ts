import { memoize } from '../../memoize'
import type { Staff } from '../staff'

/** A doctor's enrolment with the e-signature service. */
export interface SignatureEnrolment {
  /** '' not applied, "-1" under review, "0" approved, "1" certificate issued, "2" stamp set, "4" refused. */
  state: string
  reason: string
  application?: {
    phone: string
    identity: string
    qualificationType: string
    qualificationNumber: string
    createdAt: Date
  }
}

const storedEnrolmentOf = memoize((_: Staff): SignatureEnrolment => ({ state: '', reason: '' }))

/** The review takes a minute, and passes if the identity number is the one in the staff records. */
export function signatureEnrolmentOf(doctor: Staff, now: Date): SignatureEnrolment {
  const enrolment = storedEnrolmentOf(doctor)
  const { state, application } = enrolment
  if (state === '-1' && application && now.getTime() - application.createdAt.getTime() > 60_000) {
    const matchesStaffRecord = application.identity === doctor.identity
    Object.assign(
      enrolment,
      matchesStaffRecord ? { state: '0' } : { state: '4', reason: '身份证号与人事档案不符' }
    )
  }
  return enrolment
}
