import { asText, equals } from '@/script/serviceValue'
import type { Diagnosis, DiagnosisRow } from '@/script/rows/visit'
import { isVoid } from './prescription'

const isNamed = (diagnosis: Diagnosis) =>
  !equals(diagnosis.ZhenDuanID, '', 0) || !equals(diagnosis.ZhenDuanMC, '')

/** Removes blank entries: the first diagnosis is the main one, and must not be blank. */
export const withoutBlankDiagnoses = (list: Diagnosis[]): Diagnosis[] =>
  list.filter(diagnosis => isVoid(diagnosis) || isNamed(diagnosis) || !equals(diagnosis.ZhenDuanSM, ''))

/** Blank entries, notes without a diagnosis, void diagnoses and a single diagnosis without an id don't count. */
export function hasNoDiagnosis(list: Diagnosis[]): boolean {
  const namedDiagnoses = list.filter(diagnosis => !isVoid(diagnosis) && isNamed(diagnosis))
  return namedDiagnoses.length <= 1 && equals(namedDiagnoses[0]?.ZhenDuanID, '')
}

/** The codes of `ZhenDuanLX`: how certain a diagnosis is. */
export const certaintyCodes = { 确诊: '2', 疑诊: '3', 待查: '1' }

export const certaintyOf = ({ ZhenDuanLX }: Diagnosis) =>
  Object.entries(certaintyCodes).find(([, code]) => equals(ZhenDuanLX, code))?.[0] ?? asText(ZhenDuanLX)

/** Adds the diseases that the list lacks. */
export function withDiseases(list: Diagnosis[], diseases: DiagnosisRow[]): Diagnosis[] {
  return diseases.reduce((entries, disease) => {
    const isSameDiagnosis = (entry: Diagnosis) =>
      !isVoid(entry) && equals(entry.ZhenDuanID, disease.ZhenDuanID) && equals(entry.ICD10, disease.ICD)
    if (entries.some(isSameDiagnosis)) return entries
    const newDiagnosis: Diagnosis = {
      ICD10: disease.ICD ?? '',
      ZhenDuanID: disease.ZhenDuanID ?? '',
      ZhenDuanMC: disease.ZhenDuanMC ?? '',
      zhenzheng: disease.ZhenZhuang ?? '',
      ZhongXiYBZ: disease.ZhongXiYBZ ?? ''
    }
    return [...withoutBlankDiagnoses(entries), newDiagnosis]
  }, list)
}
