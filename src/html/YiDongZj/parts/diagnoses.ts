import { asText, is } from '@/script/loose'
import type { Diagnosis, DiagnosisRow } from '@/script/rows/visit'
import { isVoid } from './prescription'

const isNamed = (one: Diagnosis) => !is(one.ZhenDuanID, '', 0) || !is(one.ZhenDuanMC, '')

/** Removes blank entries: the first diagnosis is the main one, and must not be blank. */
export const withoutBlank = (list: Diagnosis[]): Diagnosis[] =>
  list.filter(one => isVoid(one) || isNamed(one) || !is(one.ZhenDuanSM, ''))

/** Blank entries, notes without a diagnosis and void diagnoses don't count. */
export function hasNoDiagnosis(list: Diagnosis[]): boolean {
  const named = list.filter(one => !isVoid(one) && isNamed(one))
  return named.length <= 1 && is(named[0]?.ZhenDuanID, '')
}

/** The codes of `ZhenDuanLX`: how certain a diagnosis is. */
export const certainties = { 确诊: '2', 疑诊: '3', 待查: '1' }

export const certaintyOf = ({ ZhenDuanLX }: Diagnosis) =>
  Object.entries(certainties).find(([, code]) => is(ZhenDuanLX, code))?.[0] ?? asText(ZhenDuanLX)

/** Adds the diseases that the list lacks. */
export function withDiseases(list: Diagnosis[], diseases: DiagnosisRow[]): Diagnosis[] {
  return diseases.reduce((entries, disease) => {
    const isSame = (entry: Diagnosis) =>
      !isVoid(entry) && is(entry.ZhenDuanID, disease.ZhenDuanID) && is(entry.ICD10, disease.ICD)
    if (entries.some(isSame)) return entries
    const added: Diagnosis = {
      ICD10: disease.ICD ?? '',
      ZhenDuanID: disease.ZhenDuanID ?? '',
      ZhenDuanMC: disease.ZhenDuanMC ?? '',
      zhenzheng: disease.ZhenZhuang ?? '',
      ZhongXiYBZ: disease.ZhongXiYBZ ?? ''
    }
    return [...withoutBlank(entries), added]
  }, list)
}
