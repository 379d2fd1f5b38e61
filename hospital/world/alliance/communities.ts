import { communityIds } from '../../institutions'
import type { Staff } from '../staff'

/** The hospitals that each community clinic books at and refers to. */
const hospitalsOf: Record<string, string[]> = {
  '9101': ['0020', '0009', '0010'],
  '9102': ['0010'],
  '9103': ['0020']
}

export const partnersOf = (user: Staff) => hospitalsOf[user.community] ?? communityIds

export const hospitalsServing = (clinic: string) => hospitalsOf[clinic] ?? [clinic]

/** The community clinic or hospital that a request is about: the user's own, unless `SheQuID` names another. */
export const clinicIdFor = (user: Staff, SheQuID?: string): string =>
  SheQuID && SheQuID !== user.hospital ? SheQuID : user.community || user.hospital
