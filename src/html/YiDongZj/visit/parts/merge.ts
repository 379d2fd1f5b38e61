import { cardsOf } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { eachSection, type Section } from '@/kit/visit/visitSections'
import { is } from '@/script/loose'
import type { ClinicVisitRecord, Subjective, VisitDetailRow } from '@/script/rows/visit'
import { adopted, differences, isBlank, isSame, tidied, written } from './compare'
import { recordOf, type Draft } from './record'

const pressure = ['ShouSuoYa', 'ShuZhangYa']
/** The fields that `fits` holds for, and both of a blood pressure with either: they are of one measurement. */
const fieldsWhere = (fits: (field: string) => boolean) =>
  written.filter(field => (pressure.includes(field) ? pressure : [field]).some(fits))

/** The other version with what the own one has changed since `before`: field by field, but a list as a whole. */
function laidOver(own: any, other: any, before: any) {
  if (Array.isArray(own)) return adopted(own, other)
  const changed = fieldsWhere(field => !isSame(own[field], before?.[field]))
  return { ...other, ...Object.fromEntries(changed.map(field => [field, adopted(own[field], other[field])])) }
}

const filled = (record: object) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !is(value, '')))

/** Whether a doctor has written anything beside what the patient has `said`. */
export function saysMore(row: VisitDetailRow, said: Subjective): boolean {
  const saved = recordOf(row)
  const S = { ...said, ...filled(saved.S) }
  return differences({ ...saved, S }, recordOf({ yiShengJZS: said })).length > 0
}

const chargedIn = (name: Section, section: any): number =>
  (name === 'M' ? section : name === 'E' ? cardsOf(section).flatMap(card => card.items) : []).filter(
    isCharged
  ).length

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
  const [phone, hospital, held] = [draft.record, saved, draft.held].map(one => one && tidied(one))
  const lost: Section[] = []
  const both: Partial<ClinicVisitRecord> = {}
  const record = eachSection(name => {
    const [own, before]: any[] = [phone![name], held?.[name]]
    const other: any = name === 'S' ? withOpenFields(own, before, hospital!.S, said) : hospital![name]
    const next = laidOver(own, other, before)
    const isPaid = chargedIn(name, next) >= chargedIn(name, other)
    if (isPaid && (isSame(before, other) || isSame(own, other))) return next
    if (!draft.changed.includes(name)) return other
    if (!isPaid) {
      lost.push(name)
      return other
    }
    const safe = laidOver(other, next, before)
    if (!isSame(safe, next)) both[name] = next
    return safe
  })
  return { record, both, lost }
}
