import { oncePer } from '../../oncePer'
import type { Institution } from '../institution'

/** Ids of the stays that the glucose team also looks after, in whichever ward. */
export const glucoseWard = oncePer((_: Institution) => new Set<string>())
