import { communityIds } from '../../institutions'
import type { Staff } from '../staff'

/** The hospitals that each community clinic books at and refers to. */
const hospitalsOf: Record<string, string[]> = {
  '9101': ['0020', '0009', '0010'],
  '9102': ['0010'],
  '9103': ['0020']
}

/** For a community doctor the partner hospitals, for a hospital's own staff the communities. */
export const partnersOf = (user: Staff) => hospitalsOf[user.community] ?? communityIds

/** Where the patients of a community clinic or hospital are treated. */
export const hospitalsServing = (clinic: string) => hospitalsOf[clinic] ?? [clinic]

/** The community clinic or hospital that a request means: none, or the code of the sign-in, is the user's own. */
export const clinicMeant = (user: Staff, SheQuID?: string): string =>
  SheQuID && SheQuID !== user.hospital ? SheQuID : user.community || user.hospital
