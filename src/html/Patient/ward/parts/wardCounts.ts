import { wardRules } from '@/kit/ward/rules'
import { asNumber, asText, is } from '@/script/loose'
import type { WardPatient } from '@/script/rows/ward'
import type { WardEntry } from './wardEntry'

/** What an answer tells beside its patients, by the `BingRenID` of rows with a number in place of a name. */
export interface Counts {
  /** Beds. */
  CW?: number
  /** Patients of the whole hospital. */
  QY?: number
  ZongRS?: number
  /** On haemodialysis. */
  XT?: number
  ZongShu?: number
  /** Admitted today. */
  JinRiRY?: number
}

const isId = (id: string, ids: (keyof Counts)[]): id is keyof Counts => (ids as string[]).includes(id)

/** Parts an answer into patients and counts. The service ends it with one of CW, QY and ZongRS, and maybe XT. */
export function partCounts(answer: WardPatient[]): { patients: WardPatient[]; counts: Counts } {
  const counts: Counts = {}
  const take = ({ BingRenID, BingRenXM }: WardPatient, ids: (keyof Counts)[]) => {
    if (!isId(BingRenID, ids)) return false
    counts[BingRenID] = asNumber(BingRenXM)
    return true
  }
  const end = answer.findLastIndex(row => take(row, ['CW', 'QY', 'ZongRS']))
  const patients = answer.filter(
    (row, at) => at !== end && !(at > end && take(row, ['XT'])) && !take(row, ['ZongShu', 'JinRiRY'])
  )
  return { patients, counts }
}

/** Fields of the last row among all patients of a hospital that counts them by care level. */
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
  isCounted(careLevel) ? record?.[countFields[careLevel]!] : undefined

export interface Listed {
  /** All that were loaded, and those of the chosen care level. */
  entries: WardEntry[]
  shown: WardEntry[]
  careLevel: string
  department: string
  /** The hospital doesn't count newborns. */
  withoutNewborns: boolean
}

const isNewborn = ({ patient }: WardEntry) => !is(patient.YingErID, 0)
/** For a hospital that tells newborns by their names alone. */
const isNamedChild = ({ patient: { BingRenXM } }: WardEntry) => !BingRenXM || /之[女子]/.test(BingRenXM)
const isInYBed = ({ patient }: WardEntry) => asText(patient.ChuangHao).includes('Y')

/** How many patients the count line tells, and how many of those shown lie in a bed marked with Y. */
export function countPatients({ entries, shown, careLevel, department, withoutNewborns }: Listed) {
  const countsByName =
    !!department && is(department, wardRules().maternity) && ['', '全部'].includes(careLevel)
  const named = countsByName ? entries.filter(entry => !isNamedChild(entry)).length : 0
  const grown = () => entries.filter(entry => !isNewborn(entry)).length
  return {
    Num: named || (withoutNewborns ? grown() : shown.length),
    YNum: shown.filter(isInYBed).length
  }
}
