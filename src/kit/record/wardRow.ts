import { useDepartments } from '@/kit/pickers/departments'
import { useService } from '@/script/api'
import { asText, is } from '@/script/loose'
import type { RequestOptions } from '@/script/request'
import type { ChatPatient } from '@/script/rows/chat'
import { session } from '@/script/session'

/**
 * Finds an inpatient's row in the ward lists, because a push says little about its patient. `{}` if no ward that the
 * user may see has the patient, undefined after a failure.
 */
export function useWardRow(options: RequestOptions) {
  const { postList } = useService()
  const loadDepartments = useDepartments('', options)

  return async (patient: ChatPatient): Promise<ChatPatient | undefined> => {
    const { BingRenID, BingRenXM, KeShiID: ward } = patient
    const departments = await loadDepartments()
    const ownWards = departments?.map(({ KeShiID }) => asText(KeShiID)) ?? []
    for (const KeShiID of new Set([asText(ward), ...ownWards].filter(Boolean))) {
      const params = { ZhiGongID: session('ZhiGongID'), KeShiID, ChaXunLX: '1' }
      // A hospital may refuse the lists of other wards.
      const isSilent = !ownWards.includes(KeShiID)
      const rows = await postList<ChatPatient>('GetZhuYuanBRList', params, { isSilent, ...options })
      const row = rows?.find(one => is(one.BingRenID, BingRenID) && is(one.BingRenXM, BingRenXM))
      if (row || (!rows && !isSilent)) return row
    }
    return departments && {}
  }
}
