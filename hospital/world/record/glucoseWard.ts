import { memoize } from '../../memoize'
import type { Institution } from '../institution'

/** Ids of the stays that the glucose team also looks after, in whichever ward. */
export const glucoseWardStayIdsOf = memoize((_: Institution) => new Set<string>())
