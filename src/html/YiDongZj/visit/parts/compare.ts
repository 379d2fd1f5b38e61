import { withSums } from '@/kit/orders/record'
import { sectionNames, type Section } from '@/kit/visit/visitSections'
import { asText, equals } from '@/script/serviceValue'
import type { ClinicVisitRecord, OptionalFields, SubjectiveSection } from '@/script/rows/visit'
import { withGroupNumbers } from '../../parts/drugGroups'
import { isVoid, linesOf, toPlainNumber } from '../../parts/prescription'
import { vitalSigns } from '../../parts/vitalSigns'

/** What the phone has, what the hospital has by now, and the hospital's last version that the phone knows. */
export interface Versions<T> {
  phone: T
  hospital: T
  previous: T
}
export const mapVersions = <T, R>(
  { phone, hospital, previous }: Versions<T>,
  transform: (version: T) => R
): Versions<R> => ({
  phone: transform(phone),
  hospital: transform(hospital),
  previous: transform(previous)
})

/** The fields of sections S, O and P, with the titles that tell the doctor what has changed. */
export const fieldTitles: Record<string, string> = {
  GuoMinShi: '过敏史',
  ZhuSu: '主诉',
  ...Object.fromEntries(vitalSigns.map(({ field, title }) => [field, title])),
  JiWangShi: '既往病史',
  HunYuShi: '婚育史',
  NanHai: '儿子',
  NvHai: '女儿',
  JiaZuShi: '家族史',
  GeRenXG: '个人不良嗜好',
  XianBingShi: '现病史',
  TiZheng: '体征',
  ZhengXing: '证型',
  ChuLiYJ: '处理意见'
}
/** Free texts: where phone and hospital have both changed one, both versions stay. */
export const freeTextFields = ['ZhuSu', 'XianBingShi', 'TiZheng', 'ChuLiYJ']

/** The fields that a doctor can fill in, at any depth. Others are ignored, because a save may change them. */
// prettier-ignore
const writableFields = [
  ...Object.keys(fieldTitles),
  'ZhenDuanID', 'ZhenDuanMC', 'ZhenDuanLX', 'ZhenDuanSM',
  'ChuFangLB', 'ZhongYaoTS', 'DaiJianBZ', 'DaiJianTS', 'YaoPinTSFFID', 'YiShengJZMXList', 'YaoPinID', 'YaoPinMC', 'YaoPinJGID', 'ShenQingID',
  'YiCiJL', 'YiCiJLDW', 'GeiYaoFSID', 'PinCiID', 'YongYaoTS', 'ShuLiang', 'ZhuSheCS', 'YongYaoSM', 'ChuFangZH',
  'JianChaD', 'JianChaList', 'JiaoPianF', 'XiangMuID', 'XiangMuMC', 'BuWeiMC', 'FangXiangMCXZ', 'BingShiSM',
  'JianYanDList', 'JianYanList', 'YangBenLX', 'ShiFouJZ', 'ZhiLiaoDList', 'ZhiLiaoList', 'YiLiaoXH', 'YiLiaoMC',
  'ZiFuBL', 'KeShiID'
]
/** Fields where 0 differs from an empty value: no film is charged, or the patient pays. */
const meaningfulZeroFields = ['JiaoPianF', 'ZiFuBL']

const isObject = (value: unknown) => !!value && typeof value === 'object'
export const isBlank = (value: unknown) => isSame(value, undefined)

/** The order of diagnoses and drugs matters. Prescriptions and orders may come from a hospital in any order. */
const hasFixedPosition = ({ ZhenDuanID, YaoPinID }: any) => !equals(ZhenDuanID ?? YaoPinID, '')

/** Also true of a prescription without drugs: a hospital saves one as soon as it is begun. */
const isBlankEntry = (entry: any) => isBlank(entry?.YiShengJZMXList ?? entry)

const isSameField = (field: string, one: any, other: any) =>
  isSame(one?.[field], other?.[field]) &&
  !(meaningfulZeroFields.includes(field) && equals(one?.[field], 0) !== equals(other?.[field], 0))

/** The entries of `list` without a match in `candidates`, where a match is then removed: it counts only once. */
export const findUnmatchedAndRemoveMatches = <T>(
  list: T[],
  candidates: T[],
  isMatch: (one: T, other: T) => boolean
): T[] =>
  list.filter(one => {
    const matchIndex = candidates.findIndex(other => isMatch(one, other))
    if (matchIndex >= 0) candidates.splice(matchIndex, 1)
    return matchIndex < 0
  })

/** Undefined, '' and 0 are the same, as are a list of blank entries and an empty one. */
export function isSame(one: any, other: any): boolean {
  if (Array.isArray(one) || Array.isArray(other)) {
    const [entries, otherEntries]: unknown[][] = [one || [], other || []].map(list =>
      list.filter((entry: unknown) => !isBlankEntry(entry))
    )
    if (entries.length !== otherEntries.length) return false
    if (entries.some(hasFixedPosition))
      return entries.every((entry, index) => isSame(entry, otherEntries[index]))
    const candidates = [...otherEntries]
    return entries.every(entry => !findUnmatchedAndRemoveMatches([entry], candidates, isSame).length)
  }
  if (isObject(one) || isObject(other))
    return (
      isVoid(one || {}) === isVoid(other || {}) &&
      writableFields.every(field => isSameField(field, one, other))
    )
  const [text, otherText] = [one, other].map(value => asText(toPlainNumber(value)).trim())
  return text === otherText || (equals(text, '', 0) && equals(otherText, '', 0))
}

/** Prepares a record for comparing: with group numbers and sums, and without empty prescriptions. */
export const toComparable = (record: ClinicVisitRecord): ClinicVisitRecord => ({
  ...record,
  M: record.M.filter(prescription => linesOf(prescription).length).map(withGroupNumbers),
  E: withSums(record.E)
})

export function findChangedSections(one: ClinicVisitRecord, other: ClinicVisitRecord): Section[] {
  const [first, second] = [one, other].map(toComparable)
  return sectionNames.filter(name => !isSame(first[name], second[name]))
}

export const entrySectionNames = ['A', 'M', 'E']

/** Names what nobody has written at the hospital: texts by their fields, lists by their sections. */
export function findUnwrittenFields(
  { S, O, P, ...lists }: ClinicVisitRecord,
  selfReport: SubjectiveSection,
  names = [...Object.keys(fieldTitles), ...entrySectionNames]
): string[] {
  const contentByName: OptionalFields<string> = { ...S, ...O, ...P, ...(lists as object) }
  // What only repeats the patient's self-report was not written by a doctor. Allergies count in any case.
  const isSelfReported = (name: string) =>
    name !== 'GuoMinShi' && isSame(contentByName[name], (selfReport as OptionalFields<string>)[name])
  return names.filter(name => isBlank(contentByName[name]) || isSelfReported(name))
}
