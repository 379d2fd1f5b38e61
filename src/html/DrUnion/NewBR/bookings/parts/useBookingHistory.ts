import { useAlliancePatient } from '@/kit/alliance/patient'
import { personParams } from '@/kit/list/personParams'
import { useList } from '@/kit/list/useList'
import type { BookingHistoryRow } from '@/script/rows/registry'
import { session } from '@/script/session'
import { bookingFromHistory } from './booking'

/** All that has been booked for the chosen patient. */
export function useBookingHistory() {
  const patient = useAlliancePatient()
  const list = useList(
    'GetBingRenYYXX',
    () => personParams({ BingRenID: patient.患者ID }, { SheQuID: session('CS_HospitalID') }),
    {
      toRows: ([history]: { BingRenYYXXList?: BookingHistoryRow[] }[]) =>
        history?.BingRenYYXXList?.map(row => bookingFromHistory(row, patient.患者姓名)) ?? [],
      reloadOn: ['updateBingRenLSJL', 'correctAlliancePatient']
    }
  )
  list.reload()
  return list
}
