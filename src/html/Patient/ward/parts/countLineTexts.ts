import { wardRules } from '@/kit/ward/rules'
import type { WardQuery } from '@/kit/ward/useWardQuery'
import { equals } from '@/script/serviceValue'
import { isCountedByHospital } from './wardCounts'

/** What the event `SetInPatientNum` carries about the rows shown. */
export interface PatientCounts {
  whose: WardQuery
  careLevel: string
  Num: number
  /** Patients in beds marked with Y. */
  YNum?: number
  /** Number of beds. */
  CWNum?: number
  /** Patients of the chosen care level in the whole hospital. */
  xiPuZongShu?: number | string | null
}

/** Whose patients the list shows, and how many. */
export function toCountLineTexts(counts: PatientCounts): [string, string] {
  const { whose: query, careLevel, Num, YNum = 0, CWNum, xiPuZongShu } = counts
  const { countsBeds, hasCountsRow } = wardRules()
  const levelText = careLevel === '全部' ? '' : ` ${careLevel}`
  const usesHospitalCount = hasCountsRow && equals(query.ChaXunLX, 11) && isCountedByHospital(careLevel)
  const patientCount = usesHospitalCount ? (xiPuZongShu ?? Num) : Num
  const bedsText = `：床位${CWNum}张，在院${Num - YNum}人，Y床${YNum}人`
  return [query.heading + levelText, countsBeds && CWNum !== undefined ? bedsText : `：${patientCount}人`]
}
