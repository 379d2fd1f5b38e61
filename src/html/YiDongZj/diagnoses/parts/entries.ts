import { asText, is, type Loose } from '@/script/loose'
import type { Diagnosis, DiagnosisRow } from '@/script/rows/visit'

/** Data of the event `A_changeMess`. */
export type DiagnosisChange =
  | { name: 'zhenduanMC'; mess: DiagnosisRow }
  | { name: 'zhenduanSM'; mess: string }
  | { name: 'zhenduanSX'; mess?: number[] }

export const newDiagnosis = (JieZhenUID: Loose): Diagnosis => ({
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

export const withFields = (list: Diagnosis[], position: number, fields: Diagnosis) =>
  list.map((entry, at) => (at === position ? { ...entry, ...fields } : entry))

/** Applies an editor's answer to the diagnosis at `position`. */
export function changed(list: Diagnosis[], position: number, { name, mess }: DiagnosisChange): Diagnosis[] {
  if (name === 'zhenduanMC') {
    const { ICD: ICD10, ZhenDuanID, ZhenDuanMC } = mess
    // If a favourite doesn't say whether it is Chinese or Western medicine, the doctor's own choice stays.
    const { ZhongXiYBZ } = is(mess.ZhongXiYBZ, '') ? list[position] : mess
    // Clears the syndrome and the second code of the former diagnosis.
    const former = { ICD: undefined, zhenzheng: undefined }
    return withFields(list, position, { ...former, ICD10, ZhenDuanID, ZhenDuanMC, ZhongXiYBZ })
  }
  if (name === 'zhenduanSM') return withFields(list, position, { ZhenDuanSM: mess })
  if (name === 'zhenduanSX' && mess?.length === list.length)
    return mess.map((from, at) => ({ ...list[from], ShunXuHao: String(at) }))
  return list
}
