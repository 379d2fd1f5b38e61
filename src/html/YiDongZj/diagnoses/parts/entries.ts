import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { Diagnosis, DiagnosisRow } from '@/script/rows/visit'

/** Data of the event `A_changeMess`. */
export type DiagnosisChange =
  | { name: 'zhenduanMC'; mess: DiagnosisRow }
  | { name: 'zhenduanSM'; mess: string }
  | { name: 'zhenduanSX'; mess?: number[] }

export const createDiagnosis = (JieZhenUID: ServiceValue): Diagnosis => ({
  HospitalID: '',
  ID: '',
  ICD10: '',
  JieZhenUID: asText(JieZhenUID),
  ShunXuHao: '0',
  YiShengJZAID: '',
  ZhenDuanID: '',
  ZhenDuanLX: '',
  ZhenDuanMC: '',
  ZhenDuanSM: '',
  ZhongXiYBZ: '0',
  ZuoFeiBZ: '0'
})

export const withFields = (list: Diagnosis[], index: number, fields: Diagnosis) =>
  list.map((entry, entryIndex) => (entryIndex === index ? { ...entry, ...fields } : entry))

/** Applies an editor's answer to the diagnosis at `index`. */
export function applyChange(
  list: Diagnosis[],
  index: number,
  { name, mess: payload }: DiagnosisChange
): Diagnosis[] {
  if (name === 'zhenduanMC') {
    const { ICD: ICD10, ZhenDuanID, ZhenDuanMC } = payload
    // If a favourite doesn't say whether it is Chinese or Western medicine, the doctor's own choice stays.
    const { ZhongXiYBZ } = equals(payload.ZhongXiYBZ, '') ? list[index] : payload
    // Clears the syndrome and the second code of the former diagnosis.
    const clearedFields = { ICD: undefined, zhenzheng: undefined }
    return withFields(list, index, { ...clearedFields, ICD10, ZhenDuanID, ZhenDuanMC, ZhongXiYBZ })
  }
  if (name === 'zhenduanSM') return withFields(list, index, { ZhenDuanSM: payload })
  if (name === 'zhenduanSX' && payload?.length === list.length)
    return payload.map((oldIndex, newIndex) => ({ ...list[oldIndex], ShunXuHao: String(newIndex) }))
  return list
}
