import { storage } from '@/shell/storage'
import { is, type Loose } from './loose'
import type { ClientSettings, SessionProfile } from './rows/session'

type Stored = SessionProfile & ClientSettings

/** A value kept since the sign-in; '' when there is none. */
export const session = <K extends keyof Stored>(key: K): Stored[K] | '' => storage.get(key) ?? ''

/** Requests go in this number's name from now on, without the sign-in of another one. */
export function setOpenID(phone: string): void {
  if (phone !== session('OpenID')) storage.set('Token', '')
  storage.set('OpenID', phone)
}

/** The person at this hospital. Not everybody has a staff number, and clinics may give the same one. */
export const whoIsIn = () => [session('CS_HospitalID'), session('ZhiGongID'), session('YongHuID')].join(' ')

/** Both the number and the token of a sign-in are there. */
export const isSignedIn = () => !!session('OpenID') && !!session('Token')

/** `hid` names another hospital: numbers of its patients are those of strangers at the user's own. */
export const isElsewhere = (hid?: Loose) => !!hid && !is(hid, session('CS_HospitalID'))

/** The account belongs to a community clinic. */
export const isCommunityUser = () => !!session('CS_SheQuID')
