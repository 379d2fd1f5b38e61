import { usePatient } from '@/kit/patientContext'
import { mask } from '@/script/mask'

/** Masked name and bed of the window's patient. */
export function useRecordTitle() {
  const { 病人姓名, 床号 } = usePatient()
  return `${mask('name', 病人姓名)} ${床号}`
}
