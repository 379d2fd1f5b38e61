import { withoutPaidItems } from '@/kit/orders/record'
import { mapSections, createEmptySection, visitSections, type Section } from '@/kit/visit/visitSections'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import type { Appointment } from '@/script/rows/clinic'
import type {
  ClinicVisitRecord,
  Diagnosis,
  PrescriptionRecord,
  SubjectiveSection,
  VisitDetailRow
} from '@/script/rows/visit'
import { joinAllergies, findMissingAllergies } from '../../parts/allergies'
import { withoutBlankDiagnoses } from '../../parts/diagnoses'
import { groupedLinesOf } from '../../parts/drugGroups'
import { isShownOnPhone, isVoid, linesOf, withTotalPrice, validLinesOf } from '../../parts/prescription'
import { mentionsPregnancyOrNursing } from '../../parts/summary'
import { vitalSigns, withoutZeros } from '../../parts/vitalSigns'

/** The visit into which an earlier one is copied, and its doctor. */
export interface TargetVisit {
  JieZhenUID: ServiceValue
  KaiDanYSID: ServiceValue
}

/** Ids of the appointment. Section S may hold them, because a first visit's S is copied from the appointment. */
const appointmentIdFields = ['JiuZhenID', 'JiuZhenUID', 'GuaHaoID', 'YuYueJLUID', 'FuZhenYJZID']

/** Marks copied prescriptions as unchecked. Omits those without valid drugs, or of a type the phone doesn't show. */
const toNewPrescriptions = (copies: PrescriptionRecord[]): PrescriptionRecord[] =>
  copies
    .filter(copy => isShownOnPhone(copy) && validLinesOf(copy).length)
    .map(copy => {
      // Grouped before voided drugs are removed, or what was given with them would join other drugs.
      const lines = validLinesOf({ ...copy, YiShengJZMXList: groupedLinesOf(copy) }).map(line => ({
        ...line,
        notes: { isUnchecked: true }
      }))
      const newPrescription = { ...copy, YiShengJZMXList: lines }
      return lines.length < linesOf(copy).length ? withTotalPrice(newPrescription) : newPrescription
    })

/** Valid prescriptions of an earlier visit that aren't copied, because the phone doesn't show them. */
export const findUncopiedPrescriptions = ({ yiShengJZMList }: VisitDetailRow): PrescriptionRecord[] =>
  (yiShengJZMList || []).filter(
    prescription => !isShownOnPhone(prescription) && validLinesOf(prescription).length
  )

/** What the doctor is told when both visits have an entry about allergies, and these differ. */
export function describeAllergyConflict(
  currentSubjective: SubjectiveSection,
  earlierSubjective: SubjectiveSection = {}
): string {
  const [currentText, earlierText] = [currentSubjective, earlierSubjective].map(({ GuoMinShi }) =>
    asText(GuoMinShi).trim()
  )
  const differenceCount =
    findMissingAllergies(currentText, earlierText).length +
    findMissingAllergies(earlierText, currentText).length
  if (!currentText || !earlierText || !differenceCount) return ''
  return `过敏史不一致：本次为“${currentText}”，所复制的就诊为“${earlierText}”，请核对。`
}

const hasBothChildCounts = ({ NanHai, NvHai }: SubjectiveSection) => !equals('', NanHai, NvHai)

/** What a copy of section S doesn't replace: today's measurements and pictures, allergies and a pregnancy. */
function keptFieldsOf(
  currentSubjective: SubjectiveSection,
  earlierSubjective: SubjectiveSection
): SubjectiveSection {
  const [currentAllergies, earlierAllergies] = [currentSubjective.GuoMinShi, earlierSubjective.GuoMinShi]
  const GuoMinShi = joinAllergies(currentAllergies, earlierAllergies) || currentAllergies || earlierAllergies
  const isMeasured = vitalSigns.some(({ field }) => !equals(currentSubjective[field], ''))
  const signEntries = isMeasured
    ? vitalSigns.map(({ field }) => [field, currentSubjective[field] ?? null])
    : []
  const pictures = equals(currentSubjective.TuPianDZ, '') ? {} : { TuPianDZ: currentSubjective.TuPianDZ }
  // The number of children goes with the history that mentions them.
  const { HunYuShi } = mentionsPregnancyOrNursing(currentSubjective) ? currentSubjective : earlierSubjective
  const hasCurrentCounts = hasBothChildCounts(currentSubjective) && currentSubjective.HunYuShi === HunYuShi
  const { NanHai, NvHai } =
    hasCurrentCounts || !hasBothChildCounts(earlierSubjective) ? currentSubjective : earlierSubjective
  // The pulse in `MaiBo` isn't copied, because no screen shows it.
  return {
    ...Object.fromEntries(signEntries),
    ...pictures,
    GuoMinShi,
    HunYuShi,
    NanHai,
    NvHai,
    MaiBo: currentSubjective.MaiBo
  }
}

/** A copy that belongs to the target visit: without the ids and the day of the earlier one, and not charged. */
function copyForVisit(name: Section, section: unknown, targetVisit: TargetVisit) {
  const clearedFields = [...visitSections[name].idFields, ...appointmentIdFields]
  const newValueByField: Record<string, ServiceValue> = {
    ...Object.fromEntries(clearedFields.map(field => [field, ''])),
    JieZhenUID: asText(targetVisit.JieZhenUID),
    ShouFeiSB: '0',
    KaiDanSJ: null,
    ...(name === 'M' && {
      KaiDanYSID: targetVisit.KaiDanYSID,
      KaiDanYSXM: '',
      ChuFangRQ: null,
      YiShengZT: '0'
    })
  }
  return JSON.parse(JSON.stringify(section), (key, value) =>
    Object.hasOwn(newValueByField, key) ? newValueByField[key] : value
  )
}

type TextFields = Record<string, ServiceValue>

/** A field that is empty in the earlier visit doesn't clear the current one. */
function withGapsFilled(name: Section, copiedFields: TextFields, currentFields: TextFields): TextFields {
  const isGap = (field: string) => equals(copiedFields[field], '') && !equals(currentFields[field], '')
  const gaps = Object.keys(createEmptySection(name)).filter(isGap)
  return { ...copiedFields, ...Object.fromEntries(gaps.map(field => [field, currentFields[field]])) }
}

/** Section S, O or P with the texts of an earlier visit, if that has the section, and its own ids. */
function replaceTexts(
  name: Section,
  currentFields: TextFields,
  earlierFields: TextFields | undefined,
  targetVisit: TargetVisit
): TextFields {
  const copy = copyForVisit(name, earlierFields || createEmptySection(name), targetVisit)
  const copiedFields = name === 'S' ? withoutZeros(copy) : copy
  const newFields = earlierFields ? withGapsFilled(name, copiedFields, currentFields) : copiedFields
  return {
    ...newFields,
    ...(name === 'S' && keptFieldsOf(currentFields, newFields)),
    // The syndrome isn't copied, because section O doesn't show it.
    ...(name === 'O' && { ZhengXing: currentFields.ZhengXing ?? null }),
    ...Object.fromEntries(visitSections[name].idFields.map(field => [field, currentFields[field] ?? null]))
  }
}

/**
 * Copies a section of an earlier visit into this one: lists are appended, other sections are replaced. The copy
 * names neither the earlier visit nor its day, isn't charged, and leaves out what was void.
 */
export function copySection<S extends Section>(
  name: S,
  currentSection: ClinicVisitRecord[S],
  earlierVisit: VisitDetailRow,
  targetVisit: TargetVisit
): ClinicVisitRecord[S] {
  const earlierSection = earlierVisit[visitSections[name].field]
  if (Array.isArray(currentSection)) {
    const copiedEntries = copyForVisit(name, earlierSection || [], targetVisit)
    const validEntries = copiedEntries.filter((entry: Diagnosis) => !isVoid(entry))
    if (name === 'M') return [...currentSection, ...toNewPrescriptions(validEntries)] as ClinicVisitRecord[S]
    const currentDiagnoses = validEntries.length ? withoutBlankDiagnoses(currentSection) : currentSection
    return [...currentDiagnoses, ...validEntries] as ClinicVisitRecord[S]
  }
  if (name === 'E') return copyForVisit(name, earlierSection || createEmptySection(name), targetVisit)
  return replaceTexts(
    name,
    currentSection as TextFields,
    earlierSection as TextFields | undefined,
    targetVisit
  ) as ClinicVisitRecord[S]
}

/**
 * What a repeat visit begins with: the earlier visit, but with the patient's measurements and pictures for
 * this one. Exams, labs and treatments that were paid for have been done, so they are left out, unlike in a copy.
 */
export function toRepeatRecord(
  earlierVisit: VisitDetailRow,
  targetVisit: TargetVisit,
  appointment: Appointment = {}
) {
  const reportedFields = [...vitalSigns.map(({ field }) => field), 'TuPianDZ'] as const
  const reportedSubjective = {
    ...createEmptySection('S'),
    ...withoutZeros(Object.fromEntries(reportedFields.map(field => [field, appointment[field] ?? null])))
  }
  const visitToCopy = {
    ...earlierVisit,
    yiShengJZE: earlierVisit.yiShengJZE && withoutPaidItems(earlierVisit.yiShengJZE)
  }
  return mapSections(name =>
    copySection(
      name,
      name === 'A' ? [] : name === 'S' ? reportedSubjective : createEmptySection(name),
      visitToCopy,
      targetVisit
    )
  )
}
