import { computed } from 'vue'
import { alliancePatient, withPresentAge } from '@/kit/alliance/patient'
import { useReport } from '@/kit/report/useReport'
import type { PatientWithContact } from '@/script/rows/admission'
import { session } from '@/script/session'

/** The registry's record of the chosen patient; empty unless the answer names exactly one person. */
export function useApplicationPatient() {
  const params = { HuanZheID: alliancePatient().患者ID, SheQuID: session('SheQuID') }
  const details = useReport<PatientWithContact>('GetBingRenXQ', () => params)
  const patient = computed(() => (details.rows?.length === 1 ? withPresentAge(details.rows[0]) : {}))
  return { details, patient }
}
