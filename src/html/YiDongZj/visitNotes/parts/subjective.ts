import { asText, type ServiceValue } from '@/script/serviceValue'
import type { SelfReport } from '@/script/rows/clinic'
import type { SubjectiveSection } from '@/script/rows/visit'
import { findMissingAllergies } from '../../parts/allergies'
import { mentionsPregnancyOrNursing } from '../../parts/summary'
import { vitalSigns } from '../../parts/vitalSigns'

export interface ChildCounts {
  nanCount?: ServiceValue
  nvCount?: ServiceValue
}

/** Data of the event `S_changeMess`. */
export interface SubjectiveChange extends ChildCounts {
  name: string
  mess: string | Record<string, string>
}

const fieldByName: Record<string, keyof SubjectiveSection> = {
  miaoshu: 'ZhuSu',
  jwbs: 'JiWangShi',
  gms: 'GuoMinShi',
  jzs: 'JiaZuShi',
  grxg: 'GeRenXG'
}

/** The fields that an editor's answer sets. */
export function recordFieldsOf({
  name,
  mess: payload,
  nanCount,
  nvCount
}: SubjectiveChange): SubjectiveSection {
  if (typeof payload === 'object' && name === 'tige')
    return Object.fromEntries(vitalSigns.map(({ field, eventField }) => [field, asText(payload[eventField])]))
  const text = asText(payload as ServiceValue)
  if (name === 'hunyus') return { HunYuShi: text, NanHai: asText(nanCount), NvHai: asText(nvCount) }
  return name in fieldByName ? { [fieldByName[name]]: text } : {}
}

/**
 * All allergies that the patient reports today, if the record lacks one of them, as when the record was taken over from
 * an earlier visit. Otherwise ''.
 */
export function findAllergyHistoryToCheck(
  { GuoMinShi: reportedAllergies }: SelfReport,
  { GuoMinShi }: SubjectiveSection
): string {
  return findMissingAllergies(reportedAllergies, GuoMinShi).length ? asText(reportedAllergies).trim() : ''
}

/**
 * Marriage and children as the patient reports them today, if they mention a present or planned pregnancy or
 * breastfeeding and the record mentions none of these. Otherwise ''.
 */
export const findMarriageHistoryToCheck = (selfReport: SelfReport, record: SubjectiveSection): string =>
  mentionsPregnancyOrNursing(selfReport) && !mentionsPregnancyOrNursing(record)
    ? asText(selfReport.HunYuShi)
    : ''
