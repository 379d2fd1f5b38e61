import { splitCounts, type Counts } from '@/kit/ward/counts'
import { wardRules } from '@/kit/ward/rules'
import type { WardPatient } from '@/script/rows/ward'
import { usePage } from '@/shell/page'
import type { PatientCounts } from './countText'
import { countOfLevel, countPatients, type Listed } from './wardCounts'

/** Sends the counts of the ward list to its window. */
export function useWardCounts() {
  const page = usePage()
  let counts: Counts = {}
  /** The row with the counts by care level, if the hospital sends one. */
  let record: WardPatient | undefined
  let xiPuZongShu: PatientCounts['xiPuZongShu'] = null
  /** Clears the count line until rows have been counted. */
  const forget = () => page.send('SetInPatientNum', {})

  return {
    /** Sends the counts in an answer and returns its patients. A further page keeps the counts of earlier ones. */
    take(answer: WardPatient[], isOfAll: boolean, isFurther: boolean): WardPatient[] {
      const found = splitCounts(answer)
      if (!isFurther) {
        counts = {}
        record = undefined
        xiPuZongShu = null
      }
      if (wardRules().hasCountRecord && isOfAll) record = answer.at(-1) ?? record
      counts = { ...counts, ...found.counts }
      const { QY, XT, ZongShu, JinRiRY } = counts
      forget()
      if (QY !== undefined) page.send('SetAllInPatientNum', { Num: QY })
      if (XT !== undefined) page.send('SetXTInPatientNum', { Num: XT })
      if (ZongShu !== undefined && JinRiRY !== undefined)
        page.send('SetZongRenShu', { Num: ZongShu, jinRiNum: JinRiRY })
      return found.patients
    },

    sendCounts(listed: Listed) {
      const { careLevel, whose } = listed
      xiPuZongShu = countOfLevel(record, careLevel) ?? xiPuZongShu
      const patientCounts = { ...countPatients(listed), CWNum: counts.CW, xiPuZongShu }
      page.send('SetInPatientNum', { ...patientCounts, careLevel, whose } satisfies PatientCounts)
    },

    forget
  }
}
