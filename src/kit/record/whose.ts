import { usePatient } from '../patientContext'
import { nameByAdmission } from './nameAndBed'

/**
 * Name and bed of the window's patient, for a window whose title names nobody: it may be what the user comes back to
 * from another patient's record. A push about an exam may say whose it is only in the text of its notification.
 */
export function useWhose(): string {
  const patient = usePatient()
  const { notice } = patient.病人信息
  return patient.病人姓名 ? nameByAdmission(patient) : notice ? `未注明（${notice}）` : '未注明'
}
