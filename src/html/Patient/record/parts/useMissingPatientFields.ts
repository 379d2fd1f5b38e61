import { fillMissingDetails, type Patient } from '@/kit/patientContext'
import { isBabyAge } from '@/kit/record/newborn'
import { useWardRowFinder } from '@/kit/record/wardRow'
import { equals } from '@/script/serviceValue'
import { usePage } from '@/shell/page'

/**
 * Loads the case number and the department, which notes and referrals carry, because a push only names its patient.
 * Shows no failure, and tries again the next time the record is shown.
 * `onNewborn` runs for a child, such as 王芳大双, whose name doesn't say that it may share its mother's admission. It
 * resolves to whether it is now known whose record this is.
 */
export function useMissingPatientFields(patient: Patient, onNewborn: () => Promise<boolean>): void {
  if ((patient.病案号 && patient.科室ID) || patient.病人信息.whose) return
  const page = usePage()
  const findRow = useWardRowFinder({ progress: 'none', hidesErrors: true })
  let isComplete = false
  async function loadMissingFields() {
    if (isComplete) return
    const row = await findRow({ BingRenID: patient.病人ID, BingRenXM: patient.病人姓名 })
    if (!row) return
    fillMissingDetails(patient, row)
    const isPersonKnown = !equals(patient.婴儿ID, '', 0) || equals(row.YingErID, 0, patient.病人ID)
    isComplete = isPersonKnown || !isBabyAge(row.NianLing)
    if (!isComplete) isComplete = await onNewborn()
  }
  page.afterPaint(loadMissingFields)
  page.onShown(() => page.afterPaint(loadMissingFields))
}
