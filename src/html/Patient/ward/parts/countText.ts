import { wardRules } from '@/kit/ward/rules'
import type { WardQuery } from '@/kit/ward/useWardQuery'
import { is } from '@/script/loose'
import { isCounted } from './wardCounts'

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
export function countText(counts: PatientCounts): [string, string] {
  const { whose, careLevel, Num, YNum = 0, CWNum, xiPuZongShu } = counts
  const { countsBeds, hasCountRecord } = wardRules()
  const level = careLevel === '全部' ? '' : ` ${careLevel}`
  const usesHospitalCount = hasCountRecord && is(whose.ChaXunLX, 11) && isCounted(careLevel)
  const patientCount = usesHospitalCount ? (xiPuZongShu ?? Num) : Num
  const beds = `：床位${CWNum}张，在院${Num - YNum}人，Y床${YNum}人`
  return [whose.name + level, countsBeds && CWNum !== undefined ? beds : `：${patientCount}人`]
}
