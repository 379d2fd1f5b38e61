import { useAlliancePatient } from '@/kit/alliance/patient'
import { useList } from '@/kit/list/useList'
import type { HistoryRow } from '@/script/rows/registry'
import { session } from '@/script/session'
import { fromHistory } from './booking'

/** All that has been booked for the chosen patient. */
export function useHistory() {
  const patient = useAlliancePatient()
  const list = useList(
    'GetBingRenYYXX',
    () => ({ BingRenID: patient.患者ID, SheQuID: session('CS_HospitalID') }),
    {
      read: ([history]: { BingRenYYXXList?: HistoryRow[] }[]) =>
        history?.BingRenYYXXList?.map(row => fromHistory(row, patient.患者姓名)) ?? [],
      reloadOn: ['updateBingRenLSJL', 'correctAlliancePatient']
    }
  )
  list.reload()
  return list
}
