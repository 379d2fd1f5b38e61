import { wardRules } from '@/kit/ward/rules'
import type { WardQuery } from '@/kit/ward/useWardQuery'
import { asText, equals } from '@/script/serviceValue'
import type { WardPatient } from '@/script/rows/ward'
import type { WardEntry } from './wardEntry'

/** Some hospitals end the list of all patients with a row of counts. These are its fields, by care level. */
const countFieldByLevel: Record<string, keyof WardPatient> = {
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
export const isCountedByHospital = (careLevel: string) => careLevel in countFieldByLevel

export const countOfLevel = (countsRow: WardPatient | undefined, careLevel: string) =>
  isCountedByHospital(careLevel) ? countsRow?.[countFieldByLevel[careLevel]] : undefined

export interface WardListState {
  /** All loaded patients; `visibleEntries` has those of the chosen care level. */
  entries: WardEntry[]
  visibleEntries: WardEntry[]
  careLevel: string
  query: WardQuery
  /** The hospital doesn't count newborns. */
  excludesNewborns: boolean
}

const isNewborn = ({ patient }: WardEntry) => !equals(patient.YingErID, 0, '')
/** For a hospital that marks newborns by their names alone. */
const isNamelessOrNewborn = ({ patient: { BingRenXM } }: WardEntry) =>
  !BingRenXM || /之[女子]/.test(BingRenXM)
const isInYBed = ({ patient }: WardEntry) => asText(patient.ChuangHao).includes('Y')

/** The number of patients for the count line, and how many of those shown lie in a bed marked with Y. */
export function countPatients({
  entries,
  visibleEntries,
  careLevel,
  query,
  excludesNewborns
}: WardListState) {
  const { KeShiID } = query.department
  const detectsNewbornsByName =
    !!KeShiID && equals(KeShiID, wardRules().maternityDepartmentId) && ['', '全部'].includes(careLevel)
  const nonNewbornCount = detectsNewbornsByName
    ? entries.filter(entry => !isNamelessOrNewborn(entry)).length
    : 0
  const countedEntries = excludesNewborns ? visibleEntries.filter(entry => !isNewborn(entry)) : visibleEntries
  return {
    Num: nonNewbornCount || countedEntries.length,
    YNum: visibleEntries.filter(isInYBed).length
  }
}
