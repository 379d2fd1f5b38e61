import { useDepartments } from '@/kit/pickers/departments'
import { useService } from '@/script/api'
import { asText, is } from '@/script/loose'
import type { RequestOptions } from '@/script/request'
import type { ChatPatient } from '@/script/rows/chat'
import { session } from '@/script/session'

/**
 * Finds an inpatient whose row says little, as that of a push, in the lists of the wards: `{}` if none that the user may
 * see has them, undefined after a failure.
 */
export function useWardRow(options: RequestOptions) {
  const { postList } = useService()
  const loadDepartments = useDepartments('', options)

  return async (patient: ChatPatient): Promise<ChatPatient | undefined> => {
    const { BingRenID, BingRenXM, KeShiID: ward } = patient
    const departments = await loadDepartments()
    const own = departments?.map(({ KeShiID }) => asText(KeShiID)) ?? []
    for (const KeShiID of new Set([asText(ward), ...own].filter(Boolean))) {
      const params = { ZhiGongID: session('ZhiGongID'), KeShiID, ChaXunLX: '1' }
      // A hospital may keep other wards to themselves.
      const byItself = !own.includes(KeShiID)
      const rows = await postList<ChatPatient>('GetZhuYuanBRList', params, { byItself, ...options })
      const row = rows?.find(one => is(one.BingRenID, BingRenID) && is(one.BingRenXM, BingRenXM))
      if (row || (!rows && !byItself)) return row
    }
    return departments && {}
  }
}
