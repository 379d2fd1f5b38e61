import { alliancePatient } from '@/kit/alliance/patient'
import { useList } from '@/kit/list/useList'
import type { HistoryRow } from '@/script/rows/registry'
import { session } from '@/script/session'
import { fromHistory } from './booking'

/** All that has been booked for the chosen patient. */
export function useHistory() {
  const { 患者ID: BingRenID, 患者姓名 } = alliancePatient()
  const list = useList('GetBingRenYYXX', () => ({ BingRenID, SheQuID: session('CS_HospitalID') }), {
    read: ([history]: { BingRenYYXXList?: HistoryRow[] }[]) =>
      history?.BingRenYYXXList?.map(row => fromHistory(row, 患者姓名)) ?? [],
    reloadOn: ['updateBingRenLSJL']
  })
  list.reload()
  return list
}
