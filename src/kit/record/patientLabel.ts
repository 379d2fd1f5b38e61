import { usePatient, type Patient } from '../patientContext'
import { nameWithMotherNote } from './nameAndBed'

/**
 * Name and bed of the window's patient, for a window whose title names nobody. Without them, a user who comes back
 * from another patient's record could mix up the two.
 */
export const usePatientLabel = () => patientLabelOf(usePatient())

/** Like `nameWithMotherNote`, but also for a patient of whom only the text of a push's notification is known. */
export function patientLabelOf(patient: Patient): string {
  const { notice } = patient.病人信息
  return patient.病人姓名 ? nameWithMotherNote(patient) : notice ? `未注明（${notice}）` : '未注明'
}
