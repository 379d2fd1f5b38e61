import { is } from '@/script/loose'
import type { Diagnosis, DiagnosisRow } from '@/script/rows/visit'

/** A lone blank entry only holds the place. */
export const hasNoDiagnosis = (list: Diagnosis[]) => list.length <= 1 && is(list[0]?.ZhenDuanID, '')

/** The list with those of the diseases that it lacks. */
export function withDiseases(list: Diagnosis[], diseases: DiagnosisRow[]): Diagnosis[] {
  return diseases.reduce((entries, disease) => {
    if (entries.some(entry => is(entry.ZhenDuanID, disease.ZhenDuanID) && is(entry.ICD10, disease.ICD)))
      return entries
    const added = {
      ICD10: disease.ICD ?? '',
      ZhenDuanID: disease.ZhenDuanID ?? '',
      ZhenDuanMC: disease.ZhenDuanMC ?? '',
      zhenzheng: disease.ZhenZhuang ?? '',
      ZhongXiYBZ: disease.ZhongXiYBZ ?? ''
    }
    return hasNoDiagnosis(entries) ? [added] : [...entries, added]
  }, list)
}
