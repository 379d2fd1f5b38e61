import { ofEach } from '../../ofEach'
import type { Institution } from '../institution'

/** Stays of those whom the glucose team looks after as well, wherever they lie. */
export const glucoseWard = ofEach((_: Institution) => new Set<string>())
