import { wardRules } from '@/kit/ward/rules'
import type { WardQuery } from '@/kit/ward/useWardQuery'
import { asText, is } from '@/script/loose'
import type { WardPatient } from '@/script/rows/ward'
import type { WardEntry } from './wardEntry'

/** Some hospitals end the list of all patients with a row of counts. These are its fields, by care level. */
const countFields: Record<string, keyof WardPatient> = {
  '': 'BingRenXM',
  全部: 'BingRenXM',
  新入院: 'BingAnHao',
  近期手术: 'ChuangHao',
  特级护理: 'BingQuMC',
  一级护理: 'KeShiID',
  二级护理: 'KeShiMC',
  三级护理: 'BingQuID'
}

/** Whether the hospital counts the patients of that level itself. */
export const isCounted = (careLevel: string) => careLevel in countFields

export const countOfLevel = (record: WardPatient | undefined, careLevel: string) =>
  isCounted(careLevel) ? record?.[countFields[careLevel]] : undefined

export interface Listed {
  /** All loaded patients; `shown` has those of the chosen care level. */
  entries: WardEntry[]
  shown: WardEntry[]
  careLevel: string
  whose: WardQuery
  /** The hospital doesn't count newborns. */
  withoutNewborns: boolean
}

const isNewborn = ({ patient }: WardEntry) => !is(patient.YingErID, 0, '')
/** For a hospital that marks newborns by their names alone. */
const isNamedChild = ({ patient: { BingRenXM } }: WardEntry) => !BingRenXM || /之[女子]/.test(BingRenXM)
const isInYBed = ({ patient }: WardEntry) => asText(patient.ChuangHao).includes('Y')

/** The number of patients for the count line, and how many of those shown lie in a bed marked with Y. */
export function countPatients({ entries, shown, careLevel, whose, withoutNewborns }: Listed) {
  const { KeShiID } = whose.department
  const countsByName = !!KeShiID && is(KeShiID, wardRules().maternity) && ['', '全部'].includes(careLevel)
  const named = countsByName ? entries.filter(entry => !isNamedChild(entry)).length : 0
  const counted = withoutNewborns ? shown.filter(entry => !isNewborn(entry)) : shown
  return {
    Num: named || counted.length,
    YNum: shown.filter(isInYBed).length
  }
}
