import type { WardCounts } from '@/kit/ward/counts'
import { wardRules } from '@/kit/ward/rules'
import type { WardPatient } from '@/script/rows/ward'
import { usePage } from '@/shell/page'
import type { PatientCounts } from './countLineTexts'
import { countOfLevel, countPatients, isCountedByHospital, type WardListState } from './wardCounts'

/** Sends the counts of the ward list to its window. */
export function useWardCounts() {
  const page = usePage()
  /** What the hospital has counted itself, from all pages of the list so far. */
  let hospitalCounts: WardCounts = {}
  /** The row with the counts by care level, if the hospital sends one. */
  let countsRow: WardPatient | undefined
  let xiPuZongShu: PatientCounts['xiPuZongShu'] = null
  /** Clears the count line until rows have been counted. */
  const clearCounts = () => page.send('SetInPatientNum', {})

  return {
    clearCounts,

    /** Before the first page of a list. */
    forgetHospitalCounts() {
      hospitalCounts = {}
      countsRow = undefined
      xiPuZongShu = null
    },

    /**
     * Adds the counts of a page to those of earlier ones. `lastRow`, only given for a list of all patients, may hold
     * the counts by care level.
     */
    sendHospitalCounts(newCounts: WardCounts, lastRow: WardPatient | undefined) {
      hospitalCounts = { ...hospitalCounts, ...newCounts }
      if (wardRules().hasCountsRow) countsRow = lastRow ?? countsRow
      const { QY, XT, ZongShu, JinRiRY } = hospitalCounts
      clearCounts()
      if (QY !== undefined) page.send('SetAllInPatientNum', { Num: QY })
      if (XT !== undefined) page.send('SetXTInPatientNum', { Num: XT })
      if (ZongShu !== undefined && JinRiRY !== undefined)
        page.send('SetZongRenShu', { Num: ZongShu, jinRiNum: JinRiRY })
    },

    /** Whether the hospital has counted the patients of that level, even those on pages still to come. */
    hasHospitalCount: (careLevel: string) => countOfLevel(countsRow, careLevel) != null,

    sendShownCounts(listState: WardListState) {
      const { careLevel, query } = listState
      // Any other level leaves the number as it was, because the count line doesn't show it then.
      if (isCountedByHospital(careLevel)) xiPuZongShu = countOfLevel(countsRow, careLevel) ?? null
      const patientCounts = { ...countPatients(listState), CWNum: hospitalCounts.CW, xiPuZongShu }
      page.send('SetInPatientNum', { ...patientCounts, careLevel, whose: query } satisfies PatientCounts)
    }
  }
}
