import { asNumber, equals } from '@/script/serviceValue'
import type { WardPatient } from '@/script/rows/ward'

/** Counts that come among an answer's patients: rows with such a key as `BingRenID`, and the number as the name. */
export interface WardCounts {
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

/** Separates an answer's patients from its counts. The answer ends with one of CW, QY and ZongRS, and maybe XT. */
export function splitCounts(answer: WardPatient[]): { patients: WardPatient[]; counts: WardCounts } {
  const counts: WardCounts = {}
  const collectCount = ({ BingRenID, BingRenXM }: WardPatient, countKeys: (keyof WardCounts)[]) => {
    const countKey = countKeys.find(key => equals(BingRenID, key))
    if (!countKey) return false
    counts[countKey] = asNumber(BingRenXM)
    return true
  }
  const totalRowIndex = answer.findLastIndex(row => collectCount(row, ['CW', 'QY', 'ZongRS']))
  const patients = answer.filter(
    (row, index) =>
      index !== totalRowIndex &&
      !(index > totalRowIndex && collectCount(row, ['XT'])) &&
      !collectCount(row, ['ZongShu', 'JinRiRY'])
  )
  return { patients, counts }
}
