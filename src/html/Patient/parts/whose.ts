import { usePatient } from '@/kit/patientContext'
import { mask } from '@/script/mask'

/**
 * Name and bed of the window's patient, for a window whose title names nobody: it may be what the user comes back to
 * from another patient's record. A push about an exam doesn't say whose it is.
 */
export function useWhose(): string {
  const { 病人姓名, 床号 } = usePatient()
  return 病人姓名 ? `${mask('name', 病人姓名)} ${床号}` : '未注明'
}
