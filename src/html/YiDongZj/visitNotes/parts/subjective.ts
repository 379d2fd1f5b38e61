import { asText, type Loose } from '@/script/loose'
import type { SelfReport } from '@/script/rows/clinic'
import type { Subjective } from '@/script/rows/visit'
import { missingAllergies } from '../../parts/allergies'
import { mayBePregnant } from '../../parts/summary'
import { vitalSigns } from '../../parts/vitalSigns'

export interface Children {
  nanCount?: Loose
  nvCount?: Loose
}

/** Data of the event `S_changeMess`. */
export interface SubjectiveChange extends Children {
  name: string
  mess: string | Record<string, string>
}

const textFields: Record<string, keyof Subjective> = {
  miaoshu: 'ZhuSu',
  jwbs: 'JiWangShi',
  gms: 'GuoMinShi',
  jzs: 'JiaZuShi',
  grxg: 'GeRenXG'
}

/** The fields that an editor's answer sets. */
export function fieldsOf({ name, mess, nanCount, nvCount }: SubjectiveChange): Subjective {
  if (typeof mess === 'object' && name === 'tige')
    return Object.fromEntries(vitalSigns.map(({ field, sent }) => [field, asText(mess[sent])]))
  const text = asText(mess as Loose)
  if (name === 'hunyus') return { HunYuShi: text, NanHai: asText(nanCount), NvHai: asText(nvCount) }
  return name in textFields ? { [textFields[name]]: text } : {}
}

/** An allergy that the patient reports today and the record lacks, as when it was taken over from an earlier visit. */
export function missedAllergy({ GuoMinShi: reported }: SelfReport, { GuoMinShi }: Subjective): string {
  return missingAllergies(reported, GuoMinShi).length ? asText(reported).trim() : ''
}

/** A pregnancy that the patient reports today and the record lacks. */
export const missedPregnancy = (reported: SelfReport, known: Subjective): string =>
  mayBePregnant(reported) && !mayBePregnant(known) ? asText(reported.HunYuShi) : ''
