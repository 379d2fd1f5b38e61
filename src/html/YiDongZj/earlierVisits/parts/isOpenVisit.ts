import { isVisitOf } from '@/kit/clinic/appointment'
import { visitAppointment } from '@/kit/visit/openVisit'
import { readSection } from '@/kit/visit/visitSections'
import type { EarlierVisit } from '@/script/rows/visit'

/**
 * Whether a row of the history is the open visit itself, because a copy would double its drugs. An appointment that
 * was accepted on this phone may lack the visit's id, which section S has as soon as the hospital has a record.
 */
export const isOpenVisit = ({ JiuZhenID }: EarlierVisit) =>
  [visitAppointment(), readSection('S')].some(record => isVisitOf(record, JiuZhenID))
