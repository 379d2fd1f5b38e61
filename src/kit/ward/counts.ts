import { asNumber } from '@/script/loose'
import type { WardPatient } from '@/script/rows/ward'

/** Counts that come among an answer's patients: rows with such a key as `BingRenID`, and the number as the name. */
export interface Counts {
  /** Beds. */
  CW?: number
  /** Patients of the whole hospital. */
  QY?: number
  ZongRS?: number
  /** On haemodialysis. */
  XT?: number
  ZongShu?: number
  /** Admitted today. */
  JinRiRY?: number
}

const isId = (id: string, ids: (keyof Counts)[]): id is keyof Counts => (ids as string[]).includes(id)

/** Separates an answer's patients from its counts. The answer ends with one of CW, QY and ZongRS, and maybe XT. */
export function splitCounts(answer: WardPatient[]): { patients: WardPatient[]; counts: Counts } {
  const counts: Counts = {}
  const take = ({ BingRenID, BingRenXM }: WardPatient, ids: (keyof Counts)[]) => {
    if (!isId(BingRenID, ids)) return false
    counts[BingRenID] = asNumber(BingRenXM)
    return true
  }
  const end = answer.findLastIndex(row => take(row, ['CW', 'QY', 'ZongRS']))
  const patients = answer.filter(
    (row, at) => at !== end && !(at > end && take(row, ['XT'])) && !take(row, ['ZongShu', 'JinRiRY'])
  )
  return { patients, counts }
}
