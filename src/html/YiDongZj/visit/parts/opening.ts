import { createEmptySection } from '@/kit/visit/visitSections'
import { equals } from '@/script/serviceValue'
import type { Appointment } from '@/script/rows/clinic'
import type { ClinicVisitRecord, SubjectiveSection, VisitDetailRow } from '@/script/rows/visit'
import { findChangedSections, findUnwrittenFields, isBlank, isSame } from './compare'
import { recordOf, type Draft } from './record'
import { toRepeatRecord, type TargetVisit } from './takeOver'

/** Section S, filled from the patient's self-report if nobody has written in it yet. The section's own ids stay. */
function withSelfReport(subjective: SubjectiveSection, appointment: Appointment): SubjectiveSection {
  if (!isBlank(subjective)) return subjective
  const ownFields = Object.entries(subjective).filter(([, value]) => !isBlank(value))
  return { ...recordOf({ yiShengJZS: appointment }).S, ...Object.fromEntries(ownFields) }
}

/** Without a marital history, 0 only means that nobody has entered a number. */
function hasChildCounts({ HunYuShi, NanHai, NvHai }: SubjectiveSection): boolean {
  const blankCounts = isBlank(HunYuShi) ? ['', 0] : ['']
  return [NanHai, NvHai].some(count => !equals(count, ...blankCounts))
}

const withChildCounts = (record: ClinicVisitRecord, { NanHai, NvHai }: SubjectiveSection) => ({
  ...record,
  S: { ...record.S, NanHai: NanHai ?? '', NvHai: NvHai ?? '' }
})

/** How a visit opens without a draft if the hospital has a record of it. */
export function recordedVisitOf(hospitalRecord: ClinicVisitRecord, appointment: Appointment): Draft {
  const { S } = hospitalRecord
  const isRunning = equals(appointment.DangQianZT, 2)
  const shownRecord = { ...hospitalRecord, S: isRunning ? withSelfReport(S, appointment) : S }
  return {
    // The number of children comes from the patient until a doctor has saved one.
    phoneRecord: withChildCounts(shownRecord, hasChildCounts(S) ? S : appointment),
    // Without the self-report, so that what a colleague writes into a blank section S counts as a change even if the
    // patient has reported the same.
    before: hospitalRecord,
    unwritten: findUnwrittenFields(hospitalRecord, appointment)
  }
}

/** How a new visit opens without a draft: as the earlier one that it repeats, or with the patient's self-report. */
export function newVisitOf(
  earlierVisit: VisitDetailRow | undefined,
  targetVisit: TargetVisit,
  appointment: Appointment
): Draft {
  const firstRecord = earlierVisit
    ? toRepeatRecord(earlierVisit, targetVisit, appointment)
    : recordOf({ yiShengJZS: appointment })
  const phoneRecord = withChildCounts(firstRecord, appointment)
  return {
    phoneRecord,
    // Without exams, labs and treatments, so that ordering the earlier ones again counts as the doctor's change.
    before: { ...phoneRecord, E: createEmptySection('E') },
    unwritten: findUnwrittenFields(recordOf({}), appointment)
  }
}

/** Whether a draft holds something that would be lost without it. */
export function hasOwnChanges(draft: Draft, visitWithoutDraft: Draft): boolean {
  const { phoneRecord: shownRecord, before: previousRecord } = visitWithoutDraft
  // If a finish (完成就诊) got no answer, the hospital may have saved it. Then even a draft that equals the version
  // before the finish is a change, because it undoes what may have been saved.
  const knownRecords = [shownRecord, previousRecord, ...(draft.sent ? [] : [draft.before])]
  // Where section S was blank, the visit began with the self-report, so that is what a draft may have changed.
  const withShownSubjective = (record: ClinicVisitRecord) =>
    isSame(record.S, previousRecord.S) ? { ...record, S: shownRecord.S } : record
  return knownRecords.every(
    record => findChangedSections(draft.phoneRecord, withShownSubjective(record)).length
  )
}
