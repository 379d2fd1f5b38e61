import { useService, type PostOptions } from '@/script/api'
import { asText, equals } from '@/script/serviceValue'
import type { AntibioticRequest } from '@/script/rows/antibiotics'
import { session } from '@/script/session'

/** Loads a request as it is now: undefined after a failure, null if it is no longer listed. */
export function useRequestLoader(knownRequest: AntibioticRequest) {
  const { postList } = useService()
  const hasSame = (row: AntibioticRequest, field: keyof AntibioticRequest) =>
    equals(row[field], knownRequest[field])
  // Both types of request may use the same ids, and a user may decide on both levels. A push may not tell either.
  const isSameRequest = (row: AntibioticRequest) =>
    hasSame(row, 'ShenQingDID') &&
    (['ShenQingLX', 'ZhuanJiaBZ'] as const).every(
      field => !asText(knownRequest[field]) || hasSame(row, field)
    )
  return async (options?: PostOptions) => {
    const params = { ZhiGongGH: session('ZhiGongID') }
    const rows = await postList<AntibioticRequest>('GetKangShengSSPList', params, options)
    const matchingRows = rows?.filter(isSameRequest)
    // A request for several drugs may have a row for each. In a single row, the drug may have been corrected.
    return matchingRows && (matchingRows.find(row => hasSame(row, 'YaoWuMC')) ?? matchingRows[0] ?? null)
  }
}
