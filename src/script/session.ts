import { storage } from '@/shell/storage'
import { equals, type ServiceValue } from './serviceValue'
import type { ClientSettings, SessionProfile } from './rows/session'

type Session = SessionProfile & ClientSettings

/** A value kept since the sign-in; '' when there is none. */
export const session = <K extends keyof Session>(key: K): Session[K] | '' => storage.get(key) ?? ''

/** Sets the phone number that requests are sent for. The token of another number is dropped. */
export function setOpenID(phone: string): void {
  if (phone !== session('OpenID')) storage.set('Token', '')
  storage.set('OpenID', phone)
}

/** Identifies the user by three values: not everybody has a staff number, and two clinics may give the same one. */
export const signedInUserId = () =>
  [session('CS_HospitalID'), session('ZhiGongID'), session('YongHuID')].join(' ')

/** Whether the phone number and token of a sign-in are stored. */
export const isSignedIn = () => !!session('OpenID') && !!session('Token')

/** Whether `hospitalId` is another hospital. Its patient numbers belong to other people at the user's hospital. */
export const isOtherHospital = (hospitalId?: ServiceValue) =>
  !!hospitalId && !equals(hospitalId, '', session('CS_HospitalID'))

/** Whether the account belongs to a community clinic. */
export const isCommunityUser = () => !!session('CS_SheQuID')
