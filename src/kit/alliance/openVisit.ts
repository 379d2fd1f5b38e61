import { asText, type ServiceValue } from '@/script/serviceValue'
import { openWindow } from '@/shell/windows'
import { setOutpatient } from '../patientContext'
import { findHospitalId } from './flow'

interface Visit {
  JiuZhenID: ServiceValue
  JiuZhenKH: ServiceValue
  JiuZhenYY?: ServiceValue
}

/** Opens the record of a visit to a clinic. Unless `isSurelyAtOwnHospital`, its hospital is found by name. */
export function openVisit(
  visit: Visit,
  BingRenXM: string,
  isSurelyAtOwnHospital = !asText(visit.JiuZhenYY)
): void {
  const hid = isSurelyAtOwnHospital ? '' : findHospitalId(visit.JiuZhenYY)
  if (hid === undefined) return
  setOutpatient({ ...visit, BingRenXM })
  openWindow({ page: 'html/DrUnion/NewMZ/MenZhenXX_win', pageParam: { item: visit, hid }, reload: true })
}
