import { partCounts, type Counts } from '@/kit/ward/counts'
import { wardRules } from '@/kit/ward/rules'
import type { WardPatient } from '@/script/rows/ward'
import { usePage } from '@/shell/page'
import type { PatientCounts } from './countText'
import { countOfLevel, countPatients, type Listed } from './wardCounts'

/** Hands the counts of the ward list to the window around it. */
export function useWardCounts() {
  const page = usePage()
  let counts: Counts = {}
  /** Counts by care level, where a hospital has them. */
  let record: WardPatient | undefined
  let xiPuZongShu: PatientCounts['xiPuZongShu'] = null
  /** Nothing is left to count, or an answer is to be counted anew. */
  const forget = () => page.send('SetInPatientNum', {})

  return {
    /** Tells what an answer counts and gives its patients; a further page adds to the counts before it. */
    take(answer: WardPatient[], isOfAll: boolean, isFurther: boolean): WardPatient[] {
      const found = partCounts(answer)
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

    tell(listed: Listed) {
      const { careLevel, whose } = listed
      xiPuZongShu = countOfLevel(record, careLevel) ?? xiPuZongShu
      const told = { ...countPatients(listed), CWNum: counts.CW, xiPuZongShu }
      page.send('SetInPatientNum', { ...told, careLevel, whose } satisfies PatientCounts)
    },

    forget
  }
}
