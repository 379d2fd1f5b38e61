import { asCode, asNumber, equals } from '@/script/serviceValue'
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
  const totalIndex = answer.findLastIndex(row => equals(row.BingRenID, 'CW', 'QY', 'ZongRS'))
  const isCount = ({ BingRenID }: WardPatient, index: number) =>
    index === totalIndex ||
    (index > totalIndex && equals(BingRenID, 'XT')) ||
    equals(BingRenID, 'ZongShu', 'JinRiRY')
  const counts = answer.filter(isCount).map(row => [asCode(row.BingRenID), asNumber(row.BingRenXM)])
  return { patients: answer.filter((row, index) => !isCount(row, index)), counts: Object.fromEntries(counts) }
}
