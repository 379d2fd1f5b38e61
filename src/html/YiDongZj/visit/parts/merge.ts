import { cardsOf, withSums } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { eachSection, sectionNames, type Section } from '@/kit/visit/visitSections'
import { asText, is } from '@/script/loose'
import type { ClinicVisitRecord, Subjective } from '@/script/rows/visit'
import { isVoid, plain, withGroupNumbers } from '../../parts/prescription'

/** What a doctor can write, at any depth. All else a hospital may add or change when it saves. */
// prettier-ignore
const written = [
  'ZhuSu', 'TiZhong', 'TiWen', 'XinLv', 'HuXi', 'ShouSuoYa', 'ShuZhangYa', 'ZhiMaiYang', 'JiWangShi', 'HunYuShi',
  'NanHai', 'NvHai', 'GuoMinShi', 'JiaZuShi', 'GeRenXG', 'XianBingShi', 'TiZheng', 'ZhengXing', 'ChuLiYJ',
  'ZhenDuanID', 'ZhenDuanMC', 'ZhenDuanLX', 'ZhenDuanSM',
  'ChuFangLB', 'ZhongYaoTS', 'DaiJianBZ', 'DaiJianTS', 'YaoPinTSFFID', 'YiShengJZMXList', 'YaoPinID', 'YaoPinMC', 'YaoPinJGID', 'ShenQingID',
  'YiCiJL', 'YiCiJLDW', 'GeiYaoFSID', 'PinCiID', 'YongYaoTS', 'ShuLiang', 'ZhuSheCS', 'YongYaoSM', 'ChuFangZH',
  'JianChaD', 'JianChaList', 'JiaoPianF', 'XiangMuID', 'XiangMuMC', 'BuWeiMC', 'FangXiangMCXZ', 'BingShiSM',
  'JianYanDList', 'JianYanList', 'YangBenLX', 'ShiFouJZ', 'ZhiLiaoDList', 'ZhiLiaoList', 'YiLiaoXH', 'YiLiaoMC',
  'ZiFuBL', 'KeShiID'
]
/** Of these, 0 says something: no film is charged, the patient pays. */
const zeroCounts = ['JiaoPianF', 'ZiFuBL']

const isRecord = (value: unknown) => !!value && typeof value === 'object'
const isBlank = (value: unknown) => isSame(value, undefined)

/** Diagnoses and drugs stand in an order that says something. A hospital may answer prescriptions and orders in any. */
const isRanked = ({ ZhenDuanID, YaoPinID }: any) => !is(ZhenDuanID ?? YaoPinID, '')

const isSameField = (field: string, one: any, other: any) =>
  isSame(one?.[field], other?.[field]) &&
  !(zeroCounts.includes(field) && is(one?.[field], 0) !== is(other?.[field], 0))

/** Nothing, '' and 0 are the same, as are a list of blank entries and none. */
export function isSame(one: any, other: any): boolean {
  if (Array.isArray(one) || Array.isArray(other)) {
    const [own, others] = [one || [], other || []].map(list =>
      list.filter((entry: unknown) => !isBlank(entry))
    )
    if (own.length !== others.length) return false
    if (own.some(isRanked)) return own.every((entry: unknown, at: number) => isSame(entry, others[at]))
    return adopted(own, others).every((entry: unknown) => others.includes(entry))
  }
  if (isRecord(one) || isRecord(other))
    return isVoid(one || {}) === isVoid(other || {}) && written.every(field => isSameField(field, one, other))
  const [text, otherText] = [one, other].map(value => asText(plain(value)).trim())
  return text === otherText || (is(text, '', 0) && is(otherText, '', 0))
}

/** Drugs are compared by their groups, exams with the note of their order. */
const tidied = (record: ClinicVisitRecord): ClinicVisitRecord => ({
  ...record,
  M: record.M.map(withGroupNumbers),
  E: withSums(record.E)
})

/** The sections in which two records differ. */
export function differences(one: ClinicVisitRecord, other: ClinicVisitRecord): Section[] {
  const [own, others] = [one, other].map(tidied)
  return sectionNames.filter(name => !isSame(own[name], others[name]))
}

/** What the hospital has as well stays as it has it: with its number, and paid for if it is. */
function adopted(mine: any, theirs: any): any {
  if (!Array.isArray(mine)) return isSame(mine, theirs) ? theirs : mine
  const rest = [...(theirs || [])]
  return mine.map(one => {
    const at = rest.findIndex(other => isSame(one, other))
    return at < 0 ? one : rest.splice(at, 1)[0]
  })
}

const pressure = ['ShouSuoYa', 'ShuZhangYa']
/** The fields that `fits` holds for, and both of a blood pressure with either: they are of one measurement. */
const fieldsWhere = (fits: (field: string) => boolean) =>
  written.filter(field => (pressure.includes(field) ? pressure : [field]).some(fits))

/** The hospital's section with what the phone has changed since `before`: field by field, but a list as a whole. */
function laidOver(own: any, other: any, before: any) {
  if (Array.isArray(own)) return adopted(own, other)
  const changed = fieldsWhere(field => !isSame(own[field], before?.[field]))
  return { ...other, ...Object.fromEntries(changed.map(field => [field, adopted(own[field], other[field])])) }
}

const filled = (record: object) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !is(value, '')))

const chargedIn = (name: Section, section: any): number =>
  (name === 'M' ? section : name === 'E' ? cardsOf(section).flatMap(card => card.items) : []).filter(
    isCharged
  ).length

/** A visit on the phone: the sections that the doctor has changed, and what the hospital had when it was last read. */
export interface Draft {
  record: ClinicVisitRecord
  changed: Section[]
  /** An earlier version of the app didn't keep it. */
  held?: ClinicVisitRecord
}

/**
 * S as the hospital has it. What it leaves open stays as it is here, unless that was there `before` and isn't what the
 * patient has `said`: then it has been deleted.
 */
function withOpenFields(own: any, before: any, theirs: any, said: any) {
  const isDeleted = (field: string) =>
    isBlank(theirs[field]) && !isBlank(before?.[field]) && !isSame(before[field], said[field])
  const deleted = written.filter(isDeleted).map(field => [field, ''])
  return { ...own, ...Object.fromEntries(deleted), ...filled(theirs) }
}

/**
 * What the phone has changed, laid over the record that the hospital has by now. Where both have changed the same, or
 * something would no longer be paid for, the hospital's stays: `both` has the doctor's version of a section, `lost` names
 * those that can't have it.
 */
export function merged(draft: Draft, saved: ClinicVisitRecord, said: Subjective) {
  const [mine, theirs, held] = [draft.record, saved, draft.held].map(one => one && tidied(one))
  const lost: Section[] = []
  const both: Partial<ClinicVisitRecord> = {}
  const record = eachSection(name => {
    const [own, before]: any[] = [mine![name], held?.[name]]
    const other: any = name === 'S' ? withOpenFields(own, before, theirs!.S, said) : theirs![name]
    const next = laidOver(own, other, before)
    const isPaid = chargedIn(name, next) >= chargedIn(name, other)
    if (isPaid && (isSame(before, other) || isSame(own, other))) return next
    if (!draft.changed.includes(name)) return other
    const changedTwice = fieldsWhere(
      field => !isSame(next[field], other[field]) && !isSame(before?.[field], other[field])
    )
    if (!isPaid) lost.push(name)
    else if (Array.isArray(own) || changedTwice.length) Object.assign(both, { [name]: next })
    if (!isPaid || Array.isArray(own)) return other
    return { ...next, ...Object.fromEntries(changedTwice.map(field => [field, other[field]])) }
  })
  return { record, both, lost }
}
