import { splitCounts, type WardCounts } from '@/kit/ward/counts'
import { wardRules } from '@/kit/ward/rules'
import type { WardPatient } from '@/script/rows/ward'
import { usePage } from '@/shell/page'
import type { PatientCounts } from './countLineTexts'
import { countOfLevel, countPatients, type WardListState } from './wardCounts'

/** Sends the counts of the ward list to its window. */
export function useWardCounts() {
  const page = usePage()
  let receivedCounts: WardCounts = {}
  /** The row with the counts by care level, if the hospital sends one. */
  let countsRow: WardPatient | undefined
  let xiPuZongShu: PatientCounts['xiPuZongShu'] = null
  /** Clears the count line until rows have been counted. */
  const clearCounts = () => page.send('SetInPatientNum', {})

  return {
    /** A further page keeps the counts of earlier ones. */
    sendCountsAndExtractPatients(
      answer: WardPatient[],
      isWholeHospital: boolean,
      isFurtherPage: boolean
    ): WardPatient[] {
      const answerParts = splitCounts(answer)
      if (!isFurtherPage) {
        receivedCounts = {}
        countsRow = undefined
        xiPuZongShu = null
      }
      if (wardRules().hasCountsRow && isWholeHospital) countsRow = answer.at(-1) ?? countsRow
      receivedCounts = { ...receivedCounts, ...answerParts.counts }
      const { QY, XT, ZongShu, JinRiRY } = receivedCounts
      clearCounts()
      if (QY !== undefined) page.send('SetAllInPatientNum', { Num: QY })
      if (XT !== undefined) page.send('SetXTInPatientNum', { Num: XT })
      if (ZongShu !== undefined && JinRiRY !== undefined)
        page.send('SetZongRenShu', { Num: ZongShu, jinRiNum: JinRiRY })
      return answerParts.patients
    },

    sendCounts(listState: WardListState) {
      const { careLevel, query } = listState
      xiPuZongShu = countOfLevel(countsRow, careLevel) ?? xiPuZongShu
      const patientCounts = { ...countPatients(listState), CWNum: receivedCounts.CW, xiPuZongShu }
      page.send('SetInPatientNum', { ...patientCounts, careLevel, whose: query } satisfies PatientCounts)
    },

    clearCounts
  }
}
