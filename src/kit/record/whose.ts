import { usePatient } from '../patientContext'
import { nameByAdmission } from './nameAndBed'

/**
 * Name and bed of the window's patient, for a window whose title names nobody: it may be what the user comes back to
 * from another patient's record. A push about an exam doesn't say whose it is.
 */
export function useWhose(): string {
  const patient = usePatient()
  return patient.病人姓名 ? nameByAdmission(patient) : '未注明'
}
