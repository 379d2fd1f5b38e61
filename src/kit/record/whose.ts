import { usePatient, type Patient } from '../patientContext'
import { nameByAdmission } from './nameAndBed'

/**
 * Name and bed of the window's patient, for a window whose title names nobody: it may be what the user comes back to
 * from another patient's record. A push about an exam may say whose it is only in the text of its notification.
 */
export const useWhose = () => whoseIs(usePatient())

/** The same for a window whose patient may be learned while it is open. */
export function whoseIs(patient: Patient): string {
  const { notice } = patient.病人信息
  return patient.病人姓名 ? nameByAdmission(patient) : notice ? `未注明（${notice}）` : '未注明'
}
