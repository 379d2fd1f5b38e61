import { withSums } from '@/kit/orders/record'
import { sectionNames, type Section } from '@/kit/visit/visitSections'
import { asText, is } from '@/script/loose'
import type { ClinicVisitRecord, Fields, Subjective } from '@/script/rows/visit'
import { isVoid, linesOf, plain, withGroupNumbers } from '../../parts/prescription'
import { vitalSigns } from '../../parts/vitalSigns'

/** What the phone has, what the hospital has by now, and what the hospital had when the phone last read it. */
export interface Versions<T> {
  phone: T
  hospital: T
  before: T
}
export const eachVersion = <T, R>(
  { phone, hospital, before }: Versions<T>,
  make: (one: T) => R
): Versions<R> => ({
  phone: make(phone),
  hospital: make(hospital),
  before: make(before)
})

/** The fields of sections S, O and P, with the titles that tell the doctor what has changed. */
export const titles: Record<string, string> = {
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

/** The fields that a doctor can fill in, at any depth. Others are ignored, because a save may change them. */
// prettier-ignore
const written = [
  ...Object.keys(titles),
  'ZhenDuanID', 'ZhenDuanMC', 'ZhenDuanLX', 'ZhenDuanSM',
  'ChuFangLB', 'ZhongYaoTS', 'DaiJianBZ', 'DaiJianTS', 'YaoPinTSFFID', 'YiShengJZMXList', 'YaoPinID', 'YaoPinMC', 'YaoPinJGID', 'ShenQingID',
  'YiCiJL', 'YiCiJLDW', 'GeiYaoFSID', 'PinCiID', 'YongYaoTS', 'ShuLiang', 'ZhuSheCS', 'YongYaoSM', 'ChuFangZH',
  'JianChaD', 'JianChaList', 'JiaoPianF', 'XiangMuID', 'XiangMuMC', 'BuWeiMC', 'FangXiangMCXZ', 'BingShiSM',
  'JianYanDList', 'JianYanList', 'YangBenLX', 'ShiFouJZ', 'ZhiLiaoDList', 'ZhiLiaoList', 'YiLiaoXH', 'YiLiaoMC',
  'ZiFuBL', 'KeShiID'
]
/** Fields where 0 differs from an empty value: no film is charged, or the patient pays. */
const zeroCounts = ['JiaoPianF', 'ZiFuBL']

const isRecord = (value: unknown) => !!value && typeof value === 'object'
export const isBlank = (value: unknown) => isSame(value, undefined)

/** The order of diagnoses and drugs matters. Prescriptions and orders may come from a hospital in any order. */
const isRanked = ({ ZhenDuanID, YaoPinID }: any) => !is(ZhenDuanID ?? YaoPinID, '')

/** Also true of a prescription without drugs: a hospital saves one as soon as it is begun. */
const isBlankEntry = (entry: any) => isBlank(entry?.YiShengJZMXList ?? entry)

const isSameField = (field: string, one: any, other: any) =>
  isSame(one?.[field], other?.[field]) &&
  !(zeroCounts.includes(field) && is(one?.[field], 0) !== is(other?.[field], 0))

/** The entries of `list` without a match in `rest`. A match is removed from `rest`, so that it counts only once. */
export const unmatched = <T>(list: T[], rest: T[], isMatch: (one: T, other: T) => boolean): T[] =>
  list.filter(one => {
    const at = rest.findIndex(other => isMatch(one, other))
    if (at >= 0) rest.splice(at, 1)
    return at < 0
  })

/** Undefined, '' and 0 are the same, as are a list of blank entries and an empty one. */
export function isSame(one: any, other: any): boolean {
  if (Array.isArray(one) || Array.isArray(other)) {
    const [entries, others]: unknown[][] = [one || [], other || []].map(list =>
      list.filter((entry: unknown) => !isBlankEntry(entry))
    )
    if (entries.length !== others.length) return false
    if (entries.some(isRanked)) return entries.every((entry, at) => isSame(entry, others[at]))
    const rest = [...others]
    return entries.every(entry => !unmatched([entry], rest, isSame).length)
  }
  if (isRecord(one) || isRecord(other))
    return isVoid(one || {}) === isVoid(other || {}) && written.every(field => isSameField(field, one, other))
  const [text, otherText] = [one, other].map(value => asText(plain(value)).trim())
  return text === otherText || (is(text, '', 0) && is(otherText, '', 0))
}

/** Prepares a record for comparing: with group numbers and sums, and without empty prescriptions. */
export const tidied = (record: ClinicVisitRecord): ClinicVisitRecord => ({
  ...record,
  M: record.M.filter(one => linesOf(one).length).map(withGroupNumbers),
  E: withSums(record.E)
})

export function differences(one: ClinicVisitRecord, other: ClinicVisitRecord): Section[] {
  const [first, second] = [one, other].map(tidied)
  return sectionNames.filter(name => !isSame(first[name], second[name]))
}

export const listNames = ['A', 'M', 'E']

/** Names what nobody has written at the hospital: texts by their fields, lists by their sections. */
export function unwrittenIn(
  { S, O, P, ...lists }: ClinicVisitRecord,
  selfReport: Subjective,
  among = [...Object.keys(titles), ...listNames]
): string[] {
  const all: Fields<string> = { ...S, ...O, ...P, ...(lists as object) }
  // What only repeats the patient's self-report was not written by a doctor. Allergies count in any case.
  const isSelfReported = (name: string) =>
    name !== 'GuoMinShi' && isSame(all[name], (selfReport as Fields<string>)[name])
  return among.filter(name => isBlank(all[name]) || isSelfReported(name))
}
