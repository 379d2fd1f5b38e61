import { queryName, type QueryType } from '@/kit/ward/queryTypes'
import { wardRules } from '@/kit/ward/rules'
import { is } from '@/script/loose'
import { isCounted } from './wardCounts'

/** What `SetInPatientNum` tells. */
export interface PatientCounts {
  Num: number
  /** Patients in beds marked with Y. */
  YNum?: number
  /** Beds. */
  CWNum?: number
  /** Patients of the chosen care level in the whole hospital. */
  xiPuZongShu?: number | string | null
}

/** Whose patients the list shows, and how many. */
export function countText(type: QueryType, careLevel: string, counts: PatientCounts): [string, string] {
  const { Num, YNum = 0, CWNum, xiPuZongShu } = counts
  const { countsBeds, hasCountRecord } = wardRules()
  const level = careLevel === '全部' ? '' : ` ${careLevel}`
  const isToldByHospital = hasCountRecord && is(type, 11) && isCounted(careLevel)
  const many = isToldByHospital ? xiPuZongShu : Num
  const beds = `：床位${CWNum}张，在院${Num - YNum}人，Y床${YNum}人`
  return [queryName(type, 'zhuYuan') + level, countsBeds && CWNum !== undefined ? beds : `：${many}人`]
}
