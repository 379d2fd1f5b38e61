import { asText, type ServiceValue } from '@/script/serviceValue'
import { openWindow } from '@/shell/windows'
import { setOutpatient } from '../patientContext'
import { findHospitalId } from './flow'

interface Visit {
  JiuZhenID: ServiceValue
  JiuZhenKH: ServiceValue
  JiuZhenYY?: ServiceValue
}

/** Opens the record of a visit to a clinic. `isAtOwnHospital`: the visit was at the user's hospital. */
export function openVisit(visit: Visit, BingRenXM: string, isAtOwnHospital = !asText(visit.JiuZhenYY)): void {
  const hid = isAtOwnHospital ? '' : findHospitalId(visit.JiuZhenYY)
  if (hid === undefined) return
  setOutpatient({ ...visit, BingRenXM })
  openWindow({ page: 'html/DrUnion/NewMZ/MenZhenXX_win', pageParam: { item: visit, hid }, reload: true })
}
