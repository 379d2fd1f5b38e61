import { fillPatient, type Patient } from '@/kit/patientContext'
import { isBabyAge } from '@/kit/record/newborn'
import { useWardRow } from '@/kit/record/wardRow'
import { is } from '@/script/loose'
import { usePage } from '@/shell/page'

/**
 * A push names its patient and no more: adds the case number and the department, which notes and referrals carry.
 * Nobody waits for it, nor hears of a failure; the next look at the record tries again.
 * `onNewborn` hears of a child that may be in its mother's admission, though its name doesn't say so, as 王芳大双. It
 * answers whether that is settled.
 */
export function useMissingFacts(patient: Patient, onNewborn: () => Promise<boolean>): void {
  if ((patient.病案号 && patient.科室ID) || patient.病人信息.whose) return
  const page = usePage()
  const findRow = useWardRow({ progress: 'none', byItself: true })
  let isKnown = false
  async function ask() {
    if (isKnown) return
    const row = await findRow({ BingRenID: patient.病人ID, BingRenXM: patient.病人姓名 })
    if (!row) return
    fillPatient(patient, row)
    const isOwn = !is(patient.婴儿ID, '', 0) || is(row.YingErID, 0, patient.病人ID)
    isKnown = isOwn || !isBabyAge(row.NianLing) || (await onNewborn())
  }
  page.afterPaint(ask)
  page.onShown(() => page.afterPaint(ask))
}
