import { fillPatient, type Patient } from '@/kit/patientContext'
import { usePatientSources } from '@/kit/record/patientSources'
import { told } from '@/script/loose'
import { usePage } from '@/shell/page'

/**
 * A push names its patient and no more: adds the case number and the department, which notes and referrals carry.
 * Nobody waits for it, nor hears of a failure; the next look at the record tries again.
 */
export function useMissingFacts(patient: Patient): void {
  if (patient.病案号 || patient.病人信息.whose) return
  const page = usePage()
  const { ofStay, ofWard } = usePatientSources({ progress: 'none', byItself: true })
  let isKnown = false
  async function ask() {
    if (isKnown) return
    const named = { BingRenID: patient.病人ID, BingRenXM: patient.病人姓名 }
    const [stay, row] = await Promise.all([ofStay(named), ofWard(named)])
    fillPatient(patient, { ...stay, ...told(row ?? {}) })
    isKnown = !!stay && !!row
  }
  page.afterPaint(ask)
  page.onShown(() => page.afterPaint(ask))
}
