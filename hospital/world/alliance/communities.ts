import { communityIds } from '../../institutions'
import type { Staff } from '../staff'

/** The hospitals that each community clinic books at and refers to. */
const hospitalIdsByClinic: Record<string, string[]> = {
  '9101': ['0020', '0009', '0010'],
  '9102': ['0010'],
  '9103': ['0020']
}

export const partnerIdsOf = (user: Staff) => hospitalIdsByClinic[user.communityId] ?? communityIds

export const hospitalIdsServing = (institutionId: string) =>
  hospitalIdsByClinic[institutionId] ?? [institutionId]

/** The community clinic or hospital that a request is about: the user's own, unless `SheQuID` names another. */
export const institutionIdFor = (user: Staff, SheQuID?: string): string =>
  SheQuID && SheQuID !== user.hospitalId ? SheQuID : user.communityId || user.hospitalId
