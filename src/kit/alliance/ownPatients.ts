import { computed } from 'vue'
import { asText, is } from '@/script/loose'
import type { FollowedPatientRow } from '@/script/rows/followUp'
import { session } from '@/script/session'
import { useList } from '../list/useList'
import { isNamed, usePatientFilter, type PatientFilter } from './patientFilter'

export const tagsOf = (patient: Pick<FollowedPatientRow, 'BiaoQianList'>) =>
  patient.BiaoQianList?.map(tag => asText(tag.BiaoQianID)) ?? []

export const passesFilter = (patient: FollowedPatientRow, { key, check, biaoQian }: PatientFilter) =>
  isNamed(patient.XingMing, key) &&
  (!check || is(patient.GuanZhu, 1)) &&
  (is(biaoQian, '') || is(biaoQian, ...tagsOf(patient)))

export function useOwnPatients() {
  const list = useList<FollowedPatientRow>('GetHuanZheGZList', () => ({ ZhiGongGH: session('ZhiGongID') }), {
    reloadOn: ['getSaveUpadatePatient']
  })
  list.reload()
  return list
}

/** The user's own patients, filtered by the `PatientFilterBar`. */
export function useFilteredPatients(first?: PatientFilter) {
  const list = useOwnPatients()
  const filter = usePatientFilter(first)
  const shown = computed(() => list.rows.value?.filter(row => passesFilter(row, filter.value)) ?? [])
  return { list, shown }
}
