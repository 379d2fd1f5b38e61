import { useDepartmentLoader } from '@/kit/pickers/departments'
import { useService } from '@/script/api'
import { asText, equals } from '@/script/serviceValue'
import type { RequestOptions } from '@/script/request'
import type { ChatPatient } from '@/script/rows/chat'
import { session } from '@/script/session'

/**
 * Finds an inpatient's row in the ward lists, because a push says little about its patient. `{}` if no department
 * that the user may see has the patient, undefined after a failure.
 */
export function useWardRowFinder(options: RequestOptions) {
  const { postList } = useService()
  const loadDepartments = useDepartmentLoader('', options)

  return async (patient: ChatPatient): Promise<ChatPatient | undefined> => {
    const { BingRenID, BingRenXM, KeShiID: departmentId } = patient
    const departments = await loadDepartments()
    const ownDepartmentIds = departments?.map(({ KeShiID }) => asText(KeShiID)) ?? []
    for (const KeShiID of new Set([asText(departmentId), ...ownDepartmentIds].filter(Boolean))) {
      const params = { ZhiGongID: session('ZhiGongID'), KeShiID, ChaXunLX: '1' }
      // A hospital may refuse the lists of other departments.
      const isOtherDepartment = !ownDepartmentIds.includes(KeShiID)
      const rows = await postList<ChatPatient>('GetZhuYuanBRList', params, {
        hidesErrors: isOtherDepartment,
        ...options
      })
      const row = rows?.find(
        candidate => equals(candidate.BingRenID, BingRenID) && equals(candidate.BingRenXM, BingRenXM)
      )
      if (row || (!rows && !isOtherDepartment)) return row
    }
    return departments && {}
  }
}
