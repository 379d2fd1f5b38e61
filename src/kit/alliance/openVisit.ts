import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { trimAll } from '@/script/values'
import { openWindow } from '@/shell/windows'
import { setOutpatient } from '../patientContext'
import { CHILD_OR_MOTHER_NOTE } from '../record/newborn'
import { findHospitalId } from './flow'
import { alliancePatient, hasParentsNumber } from './patient'

interface Visit {
  JiuZhenID: ServiceValue
  JiuZhenKH: ServiceValue
  JiuZhenYY?: ServiceValue
  BingRenXM?: ServiceValue
}

/**
 * The name in a visit or stay if it isn't the patient's, otherwise ''. What is found by an identity number may be a
 * mother's, because her newborn can be registered with it.
 */
export const otherNameIn = ({ BingRenXM }: { BingRenXM?: ServiceValue }, patientName: string) =>
  equals(trimAll(asText(BingRenXM)), '', trimAll(patientName)) ? '' : asText(BingRenXM)

/**
 * Opens the record of a visit to a clinic, under the name in the visit if it has one. Unless `isSurelyAtOwnHospital`,
 * its hospital is found by name.
 */
export function openVisit(
  visit: Visit,
  patientName: string,
  isSurelyAtOwnHospital = !asText(visit.JiuZhenYY)
): void {
  const hid = isSurelyAtOwnHospital ? '' : findHospitalId(visit.JiuZhenYY)
  if (hid === undefined) return
  const whose =
    equals(visit.BingRenXM, '') && hasParentsNumber(alliancePatient()) ? CHILD_OR_MOTHER_NOTE : undefined
  setOutpatient({ ...visit, BingRenXM: otherNameIn(visit, patientName) || patientName, whose })
  openWindow({ page: 'html/DrUnion/NewMZ/MenZhenXX_win', pageParam: { item: visit, hid }, reload: true })
}
