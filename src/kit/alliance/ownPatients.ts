import { computed } from 'vue'
import { asText, equals } from '@/script/serviceValue'
import type { FollowedPatientRow } from '@/script/rows/followUp'
import { session } from '@/script/session'
import { useList } from '../list/useList'
import { withPresentAge } from './patient'
import { nameIncludes, usePatientFilter, type PatientFilter } from './patientFilter'

export const tagIdsOf = (patient: Pick<FollowedPatientRow, 'BiaoQianList'>) =>
  patient.BiaoQianList?.map(tag => asText(tag.BiaoQianID)) ?? []

export const passesFilter = (patient: FollowedPatientRow, { key, check, biaoQian }: PatientFilter) =>
  nameIncludes(patient.XingMing, key) &&
  (!check || equals(patient.GuanZhu, 1)) &&
  (equals(biaoQian, '') || equals(biaoQian, ...tagIdsOf(patient)))

export function useOwnPatients() {
  const list = useList<FollowedPatientRow>('GetHuanZheGZList', () => ({ ZhiGongGH: session('ZhiGongID') }), {
    reloadOn: ['getSaveUpadatePatient'],
    toRows: (rows: FollowedPatientRow[]) => rows.map(withPresentAge)
  })
  list.reload()
  return list
}

/** The user's own patients, filtered by the `PatientFilterBar`. */
export function useFilteredPatients(initialFilter?: PatientFilter) {
  const list = useOwnPatients()
  const filter = usePatientFilter(initialFilter)
  const visiblePatients = computed(
    () => list.rows.value?.filter(row => passesFilter(row, filter.value)) ?? []
  )
  return { list, visiblePatients }
}
