import { useService, type PostOptions } from '@/script/api'
import { asCode, equals } from '@/script/serviceValue'
import type { AntibioticRequest } from '@/script/rows/antibiotics'
import { session } from '@/script/session'

/** Loads a request as it is now: undefined after a failure, null if it is no longer listed. */
export function useRequestLoader() {
  const { postList } = useService()
  return async (knownRequest: AntibioticRequest, options?: PostOptions) => {
    const params = { ZhiGongGH: session('ZhiGongID') }
    const rows = await postList<AntibioticRequest>('GetKangShengSSPList', params, options)
    return rows && findRequest(rows, knownRequest)
  }
}

// Two campuses, and both types of request, may use the same ids, and a user may decide on both levels. A push may not
// tell all of these.
const distinguishingFields = ['BingRenZYID', 'BingAnHao', 'ShenQingLX', 'ZhuanJiaBZ'] as const

/** A request for several drugs or doses may have a row for each, of which any may have been corrected. */
function findRequest(rows: AntibioticRequest[], knownRequest: AntibioticRequest): AntibioticRequest | null {
  const hasSame = (row: AntibioticRequest, field: keyof AntibioticRequest) =>
    equals(row[field], knownRequest[field])
  const matchingRows = rows.filter(
    row =>
      hasSame(row, 'ShenQingDID') &&
      distinguishingFields.every(
        field => !asCode(row[field]) || !asCode(knownRequest[field]) || hasSame(row, field)
      )
  )
  const rowsOfDrug = matchingRows.filter(row => hasSame(row, 'YaoWuMC'))
  const knownFields = Object.keys(knownRequest) as (keyof AntibioticRequest)[]
  const countSameFields = (row: AntibioticRequest) => knownFields.filter(field => hasSame(row, field)).length
  const candidates = rowsOfDrug.length ? rowsOfDrug : matchingRows
  return candidates.sort((one, other) => countSameFields(other) - countSameFields(one))[0] ?? null
}
