import { mask } from '@/script/mask'
import type { Patient } from '../patientContext'

/** How a record and its documents name their patient. */
export const nameAndBed = ({ 病人姓名, 床号, 病人信息 }: Patient) =>
  `${mask('name', 病人姓名)} ${床号}${病人信息.whose ?? ''}`
