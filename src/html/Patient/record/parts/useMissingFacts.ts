import { fillPatient, type Patient } from '@/kit/patientContext'
import { useWardRow } from '@/kit/record/wardRow'
import { usePage } from '@/shell/page'

/**
 * A push names its patient and no more: adds the case number and the department, which notes and referrals carry.
 * Nobody waits for it, nor hears of a failure; the next look at the record tries again.
 */
export function useMissingFacts(patient: Patient): void {
  if ((patient.病案号 && patient.科室ID) || patient.病人信息.whose) return
  const page = usePage()
  const findRow = useWardRow({ progress: 'none', byItself: true })
  let isKnown = false
  async function ask() {
    if (isKnown) return
    const row = await findRow({ BingRenID: patient.病人ID, BingRenXM: patient.病人姓名 })
    if (!row) return
    isKnown = true
    fillPatient(patient, row)
  }
  page.afterPaint(ask)
  page.onShown(() => page.afterPaint(ask))
}
