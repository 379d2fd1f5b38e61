import { mergeTexts } from '@/kit/form/mergeTexts'
import type { OrderItem } from '@/kit/orders/items'
import { examOrderOf, withSums, type AnyOrder } from '@/kit/orders/record'
import { isCharged } from '@/kit/visit/charged'
import { mapSections } from '@/kit/visit/visitSections'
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

// A visit may be edited on the phone and at a computer at the same time. Each text, diagnosis, drug or order that the
// hospital has changed since the phone last read it comes from the hospital, all else from the phone (docs/visit.md
// has the exceptions). Before a finish (完成就诊) sends anything, the doctor is told by name what has changed.
//
// `merged`, at the end, merges section by section. In a list, `mergedThings` finds the versions of each diagnosis,
// drug or order, and `mergedVersions` chooses between them. Where that would lose or double an entry, the hospital's
// versions stay instead. `own` is always the phone's version, `theirs` the hospital's, and `former` the one that the
// hospital had before.

/** The hospital's record. What nobody has written at the hospital is filled in from `before`. */
function completed(hospital: ClinicVisitRecord, before: ClinicVisitRecord, unwritten: string[]) {
  const isMissing = ([name, value]: [string, unknown]) => unwritten.includes(name) && !isBlank(value)
  return mapSections(name => {
    if (listNames.includes(name)) return (unwritten.includes(name) ? before : hospital)[name]
    return { ...hospital[name], ...Object.fromEntries(Object.entries(before[name]).filter(isMissing)) }
  })
}

/** One measurement: both values come from the phone, or both from the hospital. */
const pressure = ['ShouSuoYa', 'ShuZhangYa']
/** Free texts: where phone and hospital have both changed one, both versions stay. */
const notes = ['ZhuSu', 'XianBingShi', 'TiZheng', 'ChuLiYJ']

function mergedTexts({ phone, hospital, before }: Versions<Fields<string>>): Fields<string> {
  const isChangedAtHospital = (field: string) => !isSame(hospital[field], before[field])
  const texts = Object.keys(titles).map(field => {
    const [own, theirs = ''] = [phone[field], hospital[field]]
    if (!(pressure.includes(field) ? pressure : [field]).some(isChangedAtHospital)) return [field, own]
    const isNote = notes.includes(field)
    return [
      field,
      isNote ? mergeTexts(asText(before[field]), asText(theirs), asText(own), '\n').trim() : theirs
    ]
  })
  const next = { ...phone, ...withoutEmpty(hospital), ...Object.fromEntries(texts) }
  // If the hospital has changed the allergies, those of the phone stay as well.
  if (isChangedAtHospital('GuoMinShi'))
    next.GuoMinShi = allergiesIn(phone.GuoMinShi, hospital.GuoMinShi) || next.GuoMinShi
  return next
}

/** Joins lists that have a name in common. The joined list takes the place of the first. */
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

/** Finds in `list` what each thing in `before` has become, in the same order. `added` is the rest of `list`. */
function versionsIn<Thing extends { ChuFangID?: Loose }>(list: Thing[], before: Thing[]) {
  const [versions, rest]: [(Thing | undefined)[], Thing[]] = [[], [...list]]
  const hasSameNumber = (one: Thing, former: Thing) => asText(one.ChuFangID) === asText(former.ChuFangID)
  const isUnchanged = (one: Thing, former: Thing) => hasSameNumber(one, former) && isSame(one, former)
  // The surest match comes first: two things may be alike, and a hospital may number all of them anew.
  for (const isVersion of [isUnchanged, hasSameNumber, isSame, () => true])
    before.forEach((former, at) => {
      const found = versions[at] ? -1 : rest.findIndex(one => isVersion(one, former))
      if (found >= 0) versions[at] = rest.splice(found, 1)[0]
    })
  return { versions, added: rest }
}

/**
 * Merges things of one name, such as all prescriptions of a drug. Each comes from the hospital if it has been
 * changed there, or is or was paid for, otherwise from the phone.
 */
function mergedVersions<Thing extends object>(
  versions: Versions<Thing[]>,
  joined: (things: Thing[]) => Thing[]
): Thing[] {
  const { phone, hospital, before } = eachVersion(versions, joined)
  if (isSame(phone, before)) return hospital
  if (isSame(hospital, before) && ![...hospital, ...before].some(isPaid)) return phone
  const [onPhone, atHospital] = [phone, hospital].map(list => versionsIn(list, before))
  // The hospital may have added a step to a tapered dose. Without it, the other steps would mean something else.
  if (atHospital.added.length || versions.hospital.length > versions.before.length) return hospital
  const kept = before.flatMap((former, at) => {
    const [own, theirs] = [onPhone.versions[at], atHospital.versions[at]]
    const isTheirs = !isSame(theirs, former) || isPaid(former) || isPaid(theirs) || isSame(own, theirs)
    return (isTheirs ? theirs : own) ?? []
  })
  // What is new on the phone is left out if it may replace what the hospital has changed, or a part of what is paid
  // for by now, as when the phone has split a dose in two.
  const hasChanged = before.some((former, at) => {
    const [own, theirs] = [onPhone.versions[at], atHospital.versions[at]]
    if (isPaid(theirs ?? former)) return !isSame(own, former) && !isSame(own, theirs)
    return !isSame(theirs, former)
  })
  return hasChanged ? kept : [...kept, ...onPhone.added]
}

/** The drug lines of prescriptions, without their groups, so that a line stays the same when it is moved. */
const dosesOf = (things: Partial<PrescriptionRecord>[]) =>
  things.flatMap(one => one.YiShengJZMXList ?? []).map(line => ({ ...line, ChuFangZH: 1 }))

/** Whether `next` has lost or doubled something, because it was moved to another bag or prescription. */
function hasLostOrDoubled<Thing extends object>(
  next: Thing[],
  { phone, hospital, before }: Versions<Thing[]>,
  named: (thing: Thing) => string[]
) {
  const unpaid = phone.filter(one => !isPaid(one))
  const [names, ownNames, theirNames, unpaidNames] = [next, phone, hospital, unpaid].map(list =>
    list.flatMap(named)
  )
  const count = (list: string[], name: string) => list.filter(one => one === name).length
  // `next` has the name more often than phone and hospital, or lacks it although both have it.
  const isNameMiscounted = (name: string) =>
    names.includes(name)
      ? count(names, name) > Math.max(count(ownNames, name), count(theirNames, name))
      : theirNames.includes(name) && unpaidNames.includes(name)
  const doses = [next, phone, hospital, before].map(dosesOf)
  const isDoseMiscounted = (dose: PrescriptionItem) => {
    const [result, own, theirs, former] = doses.map(list => list.filter(one => isSame(one, dose)).length)
    // A drug that the hospital has stopped must not be ordered again because the phone has moved it.
    const isBack = result > theirs && theirs < former && own <= former
    // If the drug still has all its lines, none is lost: one line may have got the former dose of another.
    const [drugs, ...others] = doses.map(list => list.filter(one => is(one.YaoPinID, dose.YaoPinID)).length)
    const isLost = result < Math.min(own, theirs) && own >= former && drugs < Math.max(...others)
    return isBack || result > Math.max(own, theirs) || isLost
  }
  return [...names, ...theirNames].some(isNameMiscounted) || doses.flat().some(isDoseMiscounted)
}

/** Merges lists where a common name marks versions of one thing. `joined` combines things to be chosen together. */
function mergedThings<Thing extends object>(
  versions: Versions<Thing[]>,
  namesOf: (thing: Thing) => Loose[],
  joined = (things: Thing[]) => things
): Thing[] {
  const named = (thing: Thing) => namesOf(thing).map(asText).filter(Boolean)
  const { phone: own, hospital: theirs, before: former } = versions
  // The first diagnosis is the main one. It comes from the phone, unless the hospital has changed it.
  const ranked = isSame(theirs[0], former[0]) ? [...own, ...theirs] : [...theirs, ...own]
  return linked([...ranked, ...former].map(named)).flatMap(names => {
    const hasName = (thing: Thing) => named(thing).some(name => names.includes(name))
    const these = eachVersion(versions, list => list.filter(hasName))
    const next = mergedVersions(these, joined)
    return hasLostOrDoubled(next, these, named) ? these.hospital : next
  })
}

/** Splits a prescription into bags, which are drugs that are given together. `lines` are a bag's unchanged lines. */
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

/** Joins the bags of each prescription again, so that the steps of a dose stay together and in order. */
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

/** Solvents don't tell one bag from another: most bags have the same one. */
const solvents = /^((0\.9|5)%)?(氯化钠|葡萄糖|葡萄糖氯化钠|乳酸钠林格)注射液(?!.*\d0%)|^灭菌注射用水/

/** Names that versions of a bag have in common. One common herb isn't enough: many prescriptions share one. */
function namesOfBag(bag: PrescriptionRecord): Loose[] {
  const lines = linesOf(bag)
  if (isHerbal(bag) && lines.length > 1) {
    const herbs = lines.map(line => asText(line.YaoPinID)).toSorted()
    const pairs = herbs.flatMap((one, at) => herbs.slice(at + 1).map(other => `${one}+${other}`))
    // The prefix distinguishes the prescription's number from a drug's.
    return [is(bag.ChuFangID, '', 0) ? '' : `处方${bag.ChuFangID}`, ...pairs]
  }
  const carriers = lines.filter(line => solvents.test(asText(line.YaoPinMC)))
  const drugs = lines.filter(line => !carriers.includes(line))
  return [
    ...(drugs.length ? drugs : lines).flatMap(line => [line.YaoPinID, line.YaoPinMC]),
    // By the number of the solvent's line, a bag is recognised even if the drug in it has been removed.
    ...carriers.map(({ YiShengJZMXID }) => (is(YiShengJZMXID, '', 0) ? '' : `行${YiShengJZMXID}`))
  ]
}

/** Fields of a prescription that the hospital has yet to number. */
const unnumbered = { ChuFangID: '', ChuFangHM: '', YiShengJZMID: '', XiaoXiMa: '', YiShengZT: '0' }

function mergedPrescriptions(versions: Versions<PrescriptionRecord[]>): PrescriptionRecord[] {
  const { phone, hospital, before } = versions
  const bags = eachVersion(versions, list => list.flatMap(bagsOf))
  const keptLines = mergedThings(bags, namesOfBag, joinedBags).flatMap(bag => bag.lines)
  const theirs = hospital.flatMap(one => {
    const lines = linesOf(one).filter(line => isVoid(one) || isVoid(line) || keptLines.includes(line))
    if (lines.length === linesOf(one).length) return one
    return lines.length ? priced({ ...one, YiShengJZMXList: lines }) : []
  })
  const isIn = (list: PrescriptionRecord[], { ChuFangID }: PrescriptionRecord) =>
    !is(ChuFangID, '', 0) && list.some(one => is(one.ChuFangID, ChuFangID))
  const own = phone.flatMap(one => {
    const lines = linesOf(one).filter(line => keptLines.includes(line))
    // At the hospital, this number may belong to other drugs by now, or to nothing.
    const isNumberLost = isIn(theirs, one) || (isIn(before, one) && !isIn(hospital, one))
    const next = isNumberLost ? unnumbered : {}
    const YiShengJZMXList = lines.map(line => ({ ...line, ...next, YiShengJZMXID: '' }))
    return lines.length ? priced({ ...one, ...next, YiShengJZMXList }) : []
  })
  return [...theirs, ...own]
}

/** All exams are one order. If the hospital has changed only payments, the phone's changes to unpaid exams stay. */
function mergedExams(versions: Versions<OrdersSectionRecord>): ExamOrder | '' {
  const exams = eachVersion(versions, orders => [examOrderOf(orders) ?? []].flat())
  const [[own], [theirs]] = [exams.phone, exams.hospital]
  const isPaidFor = [...exams.hospital, ...exams.before].some(isPaid)
  if (!own || !isPaidFor || isSame(own, theirs) || !isSame(exams.hospital, exams.before))
    return mergedThings(exams, () => ['exams'])[0] ?? ''
  const nameOf = (item: OrderItem) => asText(item.XiangMuID) || asText(item.XiangMuMC)
  const paid = itemsOf(theirs).filter(isCharged)
  const unpaid = itemsOf(theirs).filter(item => !isCharged(item))
  const rest = itemsOf(own).flatMap(
    item =>
      unpaid.find(one => isSame(one, item)) ?? (paid.some(one => nameOf(one) === nameOf(item)) ? [] : item)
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

/** Marks drugs that the hospital doesn't have yet as unchecked, because the hospital has changed something else. */
function unchecked(list: PrescriptionRecord[], hospital: PrescriptionRecord[]): PrescriptionRecord[] {
  const known = hospital.flatMap(linesOf).map(line => ({ ...line, ChuFangZH: 0 }))
  const isKnown = (line: PrescriptionItem) => known.some(one => isSame(one, { ...line, ChuFangZH: 0 }))
  const marked = (line: PrescriptionItem) => ({ ...line, notes: { ...line.notes, isUnchecked: true } })
  return list.map(one => ({
    ...one,
    YiShengJZMXList: linesOf(one).map(line => (isKnown(line) ? line : marked(line)))
  }))
}

/** Unlike `isSame`, it also notices what a save changes by itself, such as the state of a prescription. */
const isIdentical = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Texts and orders. Two doctors seldom write these alike, unlike a diagnosis, so they tell if a finish was saved. */
function wordsIn({ S, O, P, M, E }: ClinicVisitRecord): string[] {
  const texts: Fields<string> = { ...S, ...O, ...P }
  const written = notes.map(field => asText(texts[field]).trim()).filter(Boolean)
  const ordered = [...wordsOf('M', M), ...wordsOf('E', E)].filter(
    word => !/^(处方贴数|不收胶片费)/.test(word)
  )
  return [...new Set([...written, ...ordered])]
}

/** Whether an unanswered finish was saved: the hospital has at least two, or half, of its new texts and orders. */
function wasSaved(sent: ClinicVisitRecord, hospital: ClinicVisitRecord, before: ClinicVisitRecord) {
  const [had, has] = [before, hospital].map(wordsIn)
  const added = wordsIn(sent).filter(words => !had.includes(words))
  const found = added.filter(words => has.includes(words))
  return found.length > 0 && found.length >= Math.min(2, added.length / 2)
}

/** The hospital's last version that the phone knows: what it has read there, or saved there without an answer. */
function lastKnown({ before, sent }: Draft, hospital: ClinicVisitRecord, unwritten: string[]) {
  if (!sent) return before
  const isSaved = wasSaved(sent, hospital, before)
  return mapSections(name => {
    // If the hospital's list is empty, the sent one may be lost: the doctor is told by name what is missing.
    if (isSaved) return (unwritten.includes(name) ? hospital : sent)[name]
    // A section that the hospital has exactly as it was sent was not changed there.
    return (isSame(hospital[name], sent[name]) ? sent : before)[name]
  })
}

/** Merges the visit on the phone with what the hospital has of it by now. */
export function merged(draft: Draft, record: ClinicVisitRecord, selfReport: Subjective): Draft {
  const [phone, hospital, read] = [draft.phone, record, draft.before].map(tidied)
  const unwritten = unwrittenIn(hospital, selfReport, draft.unwritten)
  const isAllergyNew = draft.unwritten.includes('GuoMinShi') && !unwritten.includes('GuoMinShi')
  // An allergy noted at the hospital counts as new, even if the doctor has deleted the same one of an earlier visit.
  if (isAllergyNew && !isSame(hospital.S.GuoMinShi, selfReport.GuoMinShi))
    read.S = { ...read.S, GuoMinShi: '' }
  const sent = draft.sent && tidied(draft.sent)
  const before = lastKnown({ ...draft, before: read, sent }, hospital, unwritten)
  const hospitalNow = completed(hospital, before, unwritten)
  const next = mapSections(name => {
    const section: Versions<any> = eachVersion({ phone, hospital: hospitalNow, before }, one => one[name])
    return isIdentical(section.hospital, section.before) ? section.phone : mergers[name](section)
  })
  if (differences(hospitalNow, before).length) next.M = unchecked(next.M, hospital.M)
  return { phone: next, before: hospitalNow, unwritten }
}

/** Whether the record holds anything beyond what the patient has reported. */
export function isWrittenByDoctor(row: VisitDetailRow, selfReport: Subjective): boolean {
  const [hospital, before] = [recordOf(row), recordOf({ yiShengJZS: selfReport })]
  return differences(completed(hospital, before, unwrittenIn(hospital, selfReport)), before).length > 0
}
