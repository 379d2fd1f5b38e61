import { partCounts } from '@/kit/ward/counts'
import { wardRules } from '@/kit/ward/rules'
import type { WardPatient } from '@/script/rows/ward'
import { usePage } from '@/shell/page'
import { countOfLevel, countPatients, type Listed } from './wardCounts'

/** Hands the counts of the ward list to the window around it. */
export function useWardCounts() {
  const page = usePage()
  let CWNum = 0
  let total = 0
  /** Counts by care level, where a hospital has them. */
  let record: WardPatient | undefined
  let xiPuZongShu: unknown = null

  return {
    /** Tells what an answer counts and gives its patients. */
    take(answer: WardPatient[], isOfAll: boolean): WardPatient[] {
      const { patients, counts } = partCounts(answer)
      record = wardRules().hasCountRecord && isOfAll ? (answer.at(-1) ?? record) : undefined
      total = counts.ZongShu ?? total
      CWNum = counts.CW ?? CWNum
      if (counts.QY !== undefined) page.send('SetAllInPatientNum', { Num: counts.QY })
      if (counts.XT !== undefined) page.send('SetXTInPatientNum', { Num: counts.XT })
      if (counts.JinRiRY !== undefined) page.send('SetZongRenShu', { Num: total, jinRiNum: counts.JinRiRY })
      return patients
    },

    tell(listed: Listed) {
      xiPuZongShu = countOfLevel(record, listed.careLevel) ?? xiPuZongShu
      page.send('SetInPatientNum', { ...countPatients(listed), CWNum, xiPuZongShu })
    },

    /** A failed load has left nothing to count. */
    forget: () => page.send('SetInPatientNum', {})
  }
}
