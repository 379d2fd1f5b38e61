import type { Section } from '@/kit/visit/visitSections'
import { M_alert } from '@/script/messages'
import type { ClinicVisitRecord } from '@/script/rows/visit'
import { findMissingAllergies } from '../../parts/allergies'
import { findChangedSections, toComparable } from './compare'
import { orderNamesIn } from './entries'
import type { Draft } from './record'
import { describeChanges, findUnmatchedTexts } from './words'

/** What the doctor has to check in a section before finishing the visit. */
export interface SectionChange {
  name: Section
  text: string
  /** Not a change: orders that the hospital may never have got, or may have cancelled. */
  isInDoubt?: true
}

/** Orders on the phone that were already ordered in `orderedRecord`, but that the hospital doesn't have. */
const findOrdersInDoubt = (
  phoneRecord: ClinicVisitRecord,
  orderedRecord: ClinicVisitRecord,
  hospitalRecord: ClinicVisitRecord
): SectionChange[] =>
  (['M', 'E'] as const).flatMap(name => {
    const [phoneNames, orderedNames, hospitalNames] = [phoneRecord, orderedRecord, hospitalRecord].map(
      orderNamesIn[name]
    )
    // Counts how often each name occurs: of two prescriptions of a drug, only one may be missing.
    const lostNames = findUnmatchedTexts(orderedNames, hospitalNames)
    const missingNames = findUnmatchedTexts(phoneNames, hospitalNames).filter(one => lostNames.includes(one))
    const text = `以下医嘱尚未开出或已在别处取消，完成就诊时会开出：${missingNames.join('、')}。其中不需要的请先删除`
    return missingNames.length ? { name, text, isInDoubt: true } : []
  })

/**
 * Orders that may have been cancelled elsewhere: those that an unanswered finish has sent, or that a repeat visit has
 * taken over, if a colleague has since written diagnoses but no drugs.
 */
function findOrderedRecord(draft: Draft, mergedDraft: Draft): ClinicVisitRecord | undefined {
  const isNewlyDiagnosed = draft.unwritten.includes('A') && !mergedDraft.unwritten.includes('A')
  const isWithoutDrugs = mergedDraft.unwritten.includes('M')
  return draft.sent ?? (isNewlyDiagnosed && isWithoutDrugs ? mergedDraft.before : undefined)
}

/** What the doctor has to check once `draft` has been merged with `hospitalRecord`, the most important last. */
export function findChangesToCheck(
  draft: Draft,
  mergedDraft: Draft,
  hospitalRecord: ClinicVisitRecord
): SectionChange[] {
  const [mergedRecord, shownRecord, lastSentOrReadRecord] = [
    mergedDraft.phoneRecord,
    draft.phoneRecord,
    draft.sent ?? draft.before
  ].map(toComparable)
  // The text is empty when drugs have only moved to another prescription.
  const changes: SectionChange[] = findChangedSections(mergedRecord, shownRecord)
    .map(name => ({
      name,
      text: describeChanges(name, mergedRecord[name], shownRecord[name], lastSentOrReadRecord[name])
    }))
    .filter(({ text }) => text)
  const orderedRecord = findOrderedRecord(draft, mergedDraft)
  if (orderedRecord) changes.push(...findOrdersInDoubt(mergedRecord, orderedRecord, hospitalRecord))
  // Section S, the first change, moves to the end with a new allergy, because the message shows the last text first.
  if (findMissingAllergies(mergedRecord.S.GuoMinShi, shownRecord.S.GuoMinShi).length)
    changes.push(...changes.splice(0, 1))
  return changes
}

export function alertChanges(changes: SectionChange[]): void {
  const changedNames = changes.filter(change => !change.isInDoubt).map(({ name }) => name)
  const introText = changedNames.length ? `${[...new Set(changedNames)].join('、')} 已在别处更新，` : ''
  // Reversed, so that a new allergy comes first, and then the orders.
  const texts = changes.map(({ text }) => text).toReversed()
  M_alert([`${introText}请核对后再完成就诊`, ...texts].join('\n'))
}
