import { useService } from '@/script/api'
import type { ServiceValue } from '@/script/serviceValue'
import { M_confirm } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import { session } from '@/script/session'
import { usePage } from '@/shell/page'

/** Returns a function that deletes a patient from the registry, after asking. */
export function usePatientDeletion(onDeleted?: () => void) {
  const page = usePage()
  const { postSave } = useService()
  return oneAtATime(async (HuanZheID: ServiceValue) => {
    if (!(await M_confirm('确定要删除该患者吗？'))) return
    const params = { HuanZheID, SheQuID: session('CS_HospitalID') }
    if (!(await postSave('CancelBingRenXX', params))) return
    page.send('updatePatient')
    onDeleted?.()
  })
}
