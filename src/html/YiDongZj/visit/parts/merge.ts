import { mergeTexts } from '@/kit/form/mergeTexts'
import type { OrderItem } from '@/kit/orders/items'
import { examOrderOf, withSums, type AnyOrder } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { eachSection } from '@/kit/visit/visitSections'
import { asText, is, withoutEmpty, type Loose } from '@/script/loose'
import type { ExamOrder, OrdersSectionRecord } from '@/script/rows/ordering'
import type {
  ClinicVisitRecord,
  Diagnosis,
  Fields,
  PrescriptionItem,
  PrescriptionRecord,
  Subjective,
  VisitDetailRow
} from '@/script/rows/visit'
import { allergiesIn } from '../../parts/allergies'
import { isHerbal, isVoid, linesOf, priced, validLines } from '../../parts/prescription'
import {
  differences,
  eachVersion,
  isBlank,
  isSame,
  listNames,
  tidied,
  titles,
  unwrittenIn,
  type Versions
} from './compare'
import { recordOf, type Draft } from './record'
import { wordsOf } from './words'

// A visit may be written on the phone and at a computer at once. One rule holds for every text, diagnosis, drug and order:
// what the hospital has changed since the phone last read it is as the hospital has it, all else is as on the phone. What
// that changes on the phone is told by name before anything is sent.
//
// `merged`, at the end, takes one section after the other. Of a list, `mergedThings` finds the versions of each thing,
// `mergedVersions` decides between them, and `isTorn` sees to it that none is lost or doubled by that: then the hospital's
// stay. `own` is always what the phone has, `theirs` what the hospital has, `former` what it had before.

/** The hospital's record, in which what nobody has written there is as it was `before`. */
function completed(hospital: ClinicVisitRecord, before: ClinicVisitRecord, unwritten: string[]) {
  const isLeft = ([name, value]: [string, unknown]) => unwritten.includes(name) && !isBlank(value)
  return eachSection(name => {
    if (listNames.includes(name)) return (unwritten.includes(name) ? before : hospital)[name]
    return { ...hospital[name], ...Object.fromEntries(Object.entries(before[name]).filter(isLeft)) }
  })
}

/** One measurement. */
const pressure = ['ShouSuoYa', 'ShuZhangYa']
/** Whole sentences: where both have written some, both stay. */
const notes = ['ZhuSu', 'XianBingShi', 'TiZheng', 'ChuLiYJ']

function mergedTexts({ phone, hospital, before }: Versions<Fields<string>>): Fields<string> {
  const isNews = (field: string) => !isSame(hospital[field], before[field])
  const texts = Object.keys(titles).map(field => {
    const [own, theirs = ''] = [phone[field], hospital[field]]
    if (!(pressure.includes(field) ? pressure : [field]).some(isNews)) return [field, own]
    const isNote = notes.includes(field)
    return [
      field,
      isNote ? mergeTexts(asText(before[field]), asText(theirs), asText(own), '\n').trim() : theirs
    ]
  })
  const next = { ...phone, ...withoutEmpty(hospital), ...Object.fromEntries(texts) }
  // An allergy that either names stays.
  if (isNews('GuoMinShi')) next.GuoMinShi = allergiesIn(phone.GuoMinShi, hospital.GuoMinShi) || next.GuoMinShi
  return next
}

/** Joins lists that have a name in common, in the place of the first. */
const linked = (lists: string[][]) =>
  lists.reduce<string[][]>((sets, names) => {
    const near = sets.filter(set => set.some(name => names.includes(name)))
    if (!near.length) return [...sets, names]
    const rest = sets.filter(set => set === near[0] || !near.includes(set))
    return rest.with(rest.indexOf(near[0]), [...near.flat(), ...names])
  }, [])

const itemsOf = ({ JianYanList, ZhiLiaoList, JianChaList }: AnyOrder): OrderItem[] =>
  [JianYanList, ZhiLiaoList, JianChaList].flatMap(list => list || [])
const isPaid = (thing?: object) => !!thing && [thing, ...itemsOf(thing)].some(isCharged)

/** What a list has by now of the things that were there `before`, at their positions, and what it has beyond them. */
function versionsIn<Thing extends { ChuFangID?: Loose }>(list: Thing[], before: Thing[]) {
  const [versions, rest]: [(Thing | undefined)[], Thing[]] = [[], [...list]]
  const hasItsNumber = (one: Thing, former: Thing) => asText(one.ChuFangID) === asText(former.ChuFangID)
  const isItself = (one: Thing, former: Thing) => hasItsNumber(one, former) && isSame(one, former)
  // Two may be alike, and a hospital may number all of them anew.
  for (const isVersion of [isItself, hasItsNumber, isSame, () => true])
    before.forEach((former, at) => {
      const found = versions[at] ? -1 : rest.findIndex(one => isVersion(one, former))
      if (found >= 0) versions[at] = rest.splice(found, 1)[0]
    })
  return { versions, added: rest }
}

/**
 * Things of one name, as all prescriptions of a drug. Each is as the hospital has it, if that has changed it or it is or was
 * paid for, else as on the phone.
 */
function mergedVersions<Thing extends object>(
  versions: Versions<Thing[]>,
  joined: (things: Thing[]) => Thing[]
): Thing[] {
  const { phone, hospital, before } = eachVersion(versions, joined)
  if (isSame(phone, before)) return hospital
  if (isSame(hospital, before) && ![...hospital, ...before].some(isPaid)) return phone
  const [onPhone, atHospital] = [phone, hospital].map(list => versionsIn(list, before))
  // One more may be a step of a dose, without which the others mean something else.
  if (atHospital.added.length || versions.hospital.length > versions.before.length) return hospital
  const kept = before.flatMap((former, at) => {
    const [own, theirs] = [onPhone.versions[at], atHospital.versions[at]]
    const isTheirs = !isSame(theirs, former) || isPaid(former) || isPaid(theirs) || isSame(own, theirs)
    return (isTheirs ? theirs : own) ?? []
  })
  // What is new on the phone may be meant in place of one that the hospital has changed, or of a part of one that is now
  // paid for as it was, as when a dose is split in two.
  const hasChanged = before.some((former, at) => {
    const [own, theirs] = [onPhone.versions[at], atHospital.versions[at]]
    if (isPaid(theirs ?? former)) return !isSame(own, former) && !isSame(own, theirs)
    return !isSame(theirs, former)
  })
  return hasChanged ? kept : [...kept, ...onPhone.added]
}

/** The drugs of prescriptions, wherever they stand. */
const dosesOf = (things: Partial<PrescriptionRecord>[]) =>
  things.flatMap(one => one.YiShengJZMXList ?? []).map(line => ({ ...line, ChuFangZH: 1 }))

/** Whether what one side has moved into another bag or prescription has come into none by that, or into both. */
function isTorn<Thing extends object>(
  next: Thing[],
  { phone, hospital, before }: Versions<Thing[]>,
  named: (thing: Thing) => string[]
) {
  const open = phone.filter(one => !isPaid(one))
  const [names, ownNames, theirNames, openNames] = [next, phone, hospital, open].map(list =>
    list.flatMap(named)
  )
  const count = (list: string[], name: string) => list.filter(one => one === name).length
  // It stands there more often than on either side, or not at all though both have it.
  const isNameOff = (name: string) =>
    names.includes(name)
      ? count(names, name) > Math.max(count(ownNames, name), count(theirNames, name))
      : theirNames.includes(name) && openNames.includes(name)
  const doses = [next, phone, hospital, before].map(dosesOf)
  const isDoseOff = (dose: PrescriptionItem) => {
    const [now, own, theirs, former] = doses.map(list => list.filter(one => isSame(one, dose)).length)
    // What the hospital has stopped doesn't go out again from where the phone has moved it.
    const isBack = now > theirs && theirs < former && own <= former
    // Where each has another dose on the phone, one may have got what the other had: none has been moved.
    const [drugs, ...others] = doses.map(list => list.filter(one => is(one.YaoPinID, dose.YaoPinID)).length)
    const isLost = now < Math.min(own, theirs) && own >= former && drugs < Math.max(...others)
    return isBack || now > Math.max(own, theirs) || isLost
  }
  return [...names, ...theirNames].some(isNameOff) || doses.flat().some(isDoseOff)
}

/** Things with a name in common are versions of the same. Those that are decided together are `joined`. */
function mergedThings<Thing extends object>(
  versions: Versions<Thing[]>,
  namesOf: (thing: Thing) => Loose[],
  joined = (things: Thing[]) => things
): Thing[] {
  const named = (thing: Thing) => namesOf(thing).map(asText).filter(Boolean)
  const { phone: own, hospital: theirs, before: former } = versions
  // The first diagnosis is the main one: it is the phone's, unless the hospital has changed it.
  const ranked = isSame(theirs[0], former[0]) ? [...own, ...theirs] : [...theirs, ...own]
  return linked([...ranked, ...former].map(named)).flatMap(names => {
    const hasName = (thing: Thing) => named(thing).some(name => names.includes(name))
    const these = eachVersion(versions, list => list.filter(hasName))
    const next = mergedVersions(these, joined)
    return isTorn(next, these, named) ? these.hospital : next
  })
}

/** What is given together, each as a prescription of its own; `lines` are as they stand in the whole one. */
function bagsOf(prescription: PrescriptionRecord) {
  const bagOf = (line: PrescriptionItem) => (isHerbal(prescription) ? 1 : line.ChuFangZH)
  const all = validLines(prescription)
  return [...new Set(all.map(bagOf))].map(bag => {
    const lines = all.filter(line => bagOf(line) === bag)
    return {
      ...prescription,
      whole: prescription,
      lines,
      YiShengJZMXList: lines.map(line => ({ ...line, ChuFangZH: 1 }))
    }
  })
}

/** The steps of a dose stand in one prescription, and keep their order. */
function joinedBags(bags: ReturnType<typeof bagsOf>): typeof bags {
  return [...new Set(bags.map(bag => bag.whole))].map(whole => {
    const steps = bags.filter(bag => bag.whole === whole)
    return {
      ...steps[0],
      lines: steps.flatMap(step => step.lines),
      YiShengJZMXList: steps.flatMap((step, at) =>
        step.YiShengJZMXList.map(line => ({ ...line, ChuFangZH: at + 1 }))
      )
    }
  })
}

/** In a bag they only carry what is given: most bags have the same one. */
const solvents = /^((0\.9|5)%)?(氯化钠|葡萄糖|葡萄糖氯化钠|乳酸钠林格)注射液(?!.*\d0%)|^灭菌注射用水/

/** Two herbal prescriptions often have a herb in common: with two of them, it is the same one, changed. */
function drugsOf(bag: PrescriptionRecord): Loose[] {
  const lines = linesOf(bag)
  if (isHerbal(bag) && lines.length > 1) {
    const herbs = lines.map(line => asText(line.YaoPinID)).toSorted()
    const pairs = herbs.flatMap((one, at) => herbs.slice(at + 1).map(other => `${one}+${other}`))
    // A drug may have the same number.
    return [is(bag.ChuFangID, '', 0) ? '' : `处方${bag.ChuFangID}`, ...pairs]
  }
  const carriers = lines.filter(line => solvents.test(asText(line.YaoPinMC)))
  const drugs = lines.filter(line => !carriers.includes(line))
  return [
    ...(drugs.length ? drugs : lines).flatMap(line => [line.YaoPinID, line.YaoPinMC]),
    // Without what was mixed into it, it is still the same bag.
    ...carriers.map(({ YiShengJZMXID }) => (is(YiShengJZMXID, '', 0) ? '' : `行${YiShengJZMXID}`))
  ]
}

/** A prescription that the hospital is to number. */
const unnumbered = { ChuFangID: '', ChuFangHM: '', YiShengJZMID: '', XiaoXiMa: '', YiShengZT: '0' }

function mergedPrescriptions(versions: Versions<PrescriptionRecord[]>): PrescriptionRecord[] {
  const { phone, hospital, before } = versions
  const bags = eachVersion(versions, list => list.flatMap(bagsOf))
  const keptLines = mergedThings(bags, drugsOf, joinedBags).flatMap(bag => bag.lines)
  const theirs = hospital.flatMap(one => {
    const lines = linesOf(one).filter(line => isVoid(one) || isVoid(line) || keptLines.includes(line))
    if (lines.length === linesOf(one).length) return one
    return lines.length ? priced({ ...one, YiShengJZMXList: lines }) : []
  })
  const isIn = (list: PrescriptionRecord[], { ChuFangID }: PrescriptionRecord) =>
    !is(ChuFangID, '', 0) && list.some(one => is(one.ChuFangID, ChuFangID))
  const own = phone.flatMap(one => {
    const lines = linesOf(one).filter(line => keptLines.includes(line))
    // By now its number may stand for other drugs, or for nothing.
    const isLost = isIn(theirs, one) || (isIn(before, one) && !isIn(hospital, one))
    const next = isLost ? unnumbered : {}
    const YiShengJZMXList = lines.map(line => ({ ...line, ...next, YiShengJZMXID: '' }))
    return lines.length ? priced({ ...one, ...next, YiShengJZMXList }) : []
  })
  return [...theirs, ...own]
}

/** All exams are one order. Beside those that have only been paid for or refunded since, the phone's changes stay. */
function mergedExams(versions: Versions<OrdersSectionRecord>): ExamOrder | '' {
  const exams = eachVersion(versions, orders => [examOrderOf(orders) ?? []].flat())
  const [[own], [theirs]] = [exams.phone, exams.hospital]
  const isPaidFor = [...exams.hospital, ...exams.before].some(isPaid)
  if (!own || !isPaidFor || isSame(own, theirs) || !isSame(exams.hospital, exams.before))
    return mergedThings(exams, () => ['exams'])[0] ?? ''
  const nameOf = (item: OrderItem) => asText(item.XiangMuID) || asText(item.XiangMuMC)
  const paid = itemsOf(theirs).filter(isCharged)
  const open = itemsOf(theirs).filter(item => !isCharged(item))
  const rest = itemsOf(own).flatMap(
    item =>
      open.find(one => isSame(one, item)) ?? (paid.some(one => nameOf(one) === nameOf(item)) ? [] : item)
  )
  const next = { ...own, JianChaList: [...paid, ...rest] }
  return isSame(next, own) ? next : { ...next, isOutdated: true }
}

function mergedOrders(versions: Versions<OrdersSectionRecord>): OrdersSectionRecord {
  const labs = eachVersion(versions, orders => orders.JianYanDList || [])
  const treatments = eachVersion(versions, orders => orders.ZhiLiaoDList || [])
  const items = (order: AnyOrder) => itemsOf(order).flatMap(item => [item.YiLiaoXH, item.YiLiaoMC])
  return withSums({
    ...versions.hospital,
    JianChaD: mergedExams(versions),
    JianYanDList: mergedThings(labs, items),
    ZhiLiaoDList: mergedThings(treatments, items)
  })
}

const mergers = {
  S: mergedTexts,
  O: mergedTexts,
  A: (versions: Versions<Diagnosis[]>) => mergedThings(versions, one => [one.ZhenDuanID, one.ZhenDuanMC]),
  P: mergedTexts,
  M: mergedPrescriptions,
  E: mergedOrders
}

/** Drugs that the hospital doesn't have yet are checked again: beside them, something has changed. */
function unchecked(list: PrescriptionRecord[], hospital: PrescriptionRecord[]): PrescriptionRecord[] {
  const known = hospital.flatMap(linesOf).map(line => ({ ...line, ChuFangZH: 0 }))
  const isKnown = (line: PrescriptionItem) => known.some(one => isSame(one, { ...line, ChuFangZH: 0 }))
  const marked = (line: PrescriptionItem) => ({ ...line, notes: { ...line.notes, isUnchecked: true } })
  return list.map(one => ({
    ...one,
    YiShengJZMXList: linesOf(one).map(line => (isKnown(line) ? line : marked(line)))
  }))
}

/** A save leaves its traces, as the state of a prescription. */
const isIdentical = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** What two doctors seldom write alike. The same diagnosis or temperature says nothing. */
function wordsIn({ S, O, P, M, E }: ClinicVisitRecord): string[] {
  const texts: Fields<string> = { ...S, ...O, ...P }
  const written = notes.map(field => asText(texts[field]).trim()).filter(Boolean)
  const ordered = [...wordsOf('M', M), ...wordsOf('E', E)].filter(
    word => !/^(处方贴数|不收胶片费)/.test(word)
  )
  return [...new Set([...written, ...ordered])]
}

/** Whether a finish has counted whose answer was lost: the hospital has two things that were new in it, or half of them. */
function hasCounted(sent: ClinicVisitRecord, hospital: ClinicVisitRecord, before: ClinicVisitRecord) {
  const [had, has] = [before, hospital].map(wordsIn)
  const added = wordsIn(sent).filter(words => !had.includes(words))
  const found = added.filter(words => has.includes(words))
  return found.length > 0 && found.length >= Math.min(2, added.length / 2)
}

/** What the phone has read at the hospital, or has sent since in a finish that has counted without an answer. */
function lastKnown({ before, sent }: Draft, hospital: ClinicVisitRecord, unwritten: string[]) {
  if (!sent) return before
  const isCounted = hasCounted(sent, hospital, before)
  return eachSection(name => {
    // A list that is empty there may never have come: what it lacks is told by name.
    if (isCounted) return (unwritten.includes(name) ? hospital : sent)[name]
    // What the hospital has just as it was sent is no news in any case.
    return (isSame(hospital[name], sent[name]) ? sent : before)[name]
  })
}

/** The visit on the phone over what the hospital has of it by now. */
export function merged(draft: Draft, record: ClinicVisitRecord, said: Subjective): Draft {
  const [phone, hospital, read] = [draft.phone, record, draft.before].map(tidied)
  const unwritten = unwrittenIn(hospital, said, draft.unwritten)
  const isAllergyNew = draft.unwritten.includes('GuoMinShi') && !unwritten.includes('GuoMinShi')
  // It counts, even if the doctor has taken the same one out of what an earlier visit says.
  if (isAllergyNew && !isSame(hospital.S.GuoMinShi, said.GuoMinShi)) read.S = { ...read.S, GuoMinShi: '' }
  const sent = draft.sent && tidied(draft.sent)
  const before = lastKnown({ ...draft, before: read, sent }, hospital, unwritten)
  const now = completed(hospital, before, unwritten)
  const next = eachSection(name => {
    const section: Versions<any> = eachVersion({ phone, hospital: now, before }, one => one[name])
    return isIdentical(section.hospital, section.before) ? section.phone : mergers[name](section)
  })
  if (differences(now, before).length) next.M = unchecked(next.M, hospital.M)
  return { phone: next, before: now, unwritten }
}

/** Whether a doctor has written anything beside what the patient has `said`. */
export function saysMore(row: VisitDetailRow, said: Subjective): boolean {
  const [hospital, before] = [recordOf(row), recordOf({ yiShengJZS: said })]
  return differences(completed(hospital, before, unwrittenIn(hospital, said)), before).length > 0
}
