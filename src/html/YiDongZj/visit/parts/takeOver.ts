import { unpaidOrders } from '@/kit/orders/record'
import { mapSections, emptySection, visitSections, type Section } from '@/kit/visit/visitSections'
import { asText, is, type Loose } from '@/script/loose'
import type { Appointment } from '@/script/rows/clinic'
import type {
  ClinicVisitRecord,
  Diagnosis,
  PrescriptionRecord,
  Subjective,
  VisitDetailRow
} from '@/script/rows/visit'
import { allergiesIn, missingAllergies } from '../../parts/allergies'
import { withoutBlank } from '../../parts/diagnoses'
import { grouped, hasCard, isVoid, linesOf, priced, validLines } from '../../parts/prescription'
import { mayBePregnant } from '../../parts/summary'
import { vitalSigns, withoutZeros } from '../../parts/vitalSigns'

/** The visit into which an earlier one is copied, and its doctor. */
export interface Owner {
  JieZhenUID: Loose
  KaiDanYSID: Loose
}

/** Ids of the appointment. Section S may hold them, because a first visit's S is copied from the appointment. */
const appointmentIds = ['JiuZhenID', 'JiuZhenUID', 'GuaHaoID', 'YuYueJLUID', 'FuZhenYJZID']

/** Marks copied prescriptions as unchecked. Omits those without valid drugs, or of a type the phone doesn't show. */
const newPrescriptions = (copies: PrescriptionRecord[]): PrescriptionRecord[] =>
  copies
    .filter(copy => hasCard(copy) && validLines(copy).length)
    .map(copy => {
      // Grouped before voided drugs are removed, or what was given with them would join other drugs.
      const lines = validLines({ ...copy, YiShengJZMXList: grouped(copy) }).map(line => ({
        ...line,
        notes: { isUnchecked: true }
      }))
      const next = { ...copy, YiShengJZMXList: lines }
      return lines.length < linesOf(copy).length ? priced(next) : next
    })

/** Valid prescriptions of an earlier visit that aren't copied, because the phone doesn't show them. */
export const uncopiedPrescriptions = ({ yiShengJZMList }: VisitDetailRow): PrescriptionRecord[] =>
  (yiShengJZMList || []).filter(one => !hasCard(one) && validLines(one).length)

/** What the doctor is told when both visits have an entry about allergies, and these differ. */
export function allergyConflict(today: Subjective, earlier: Subjective = {}): string {
  const [own, other] = [today, earlier].map(({ GuoMinShi }) => asText(GuoMinShi).trim())
  if (!own || !other || !(missingAllergies(own, other).length + missingAllergies(other, own).length))
    return ''
  return `过敏史不一致：本次为“${own}”，所复制的就诊为“${other}”，请核对。`
}

const knowsChildren = ({ NanHai, NvHai }: Subjective) => !is('', NanHai, NvHai)

/** What a copy of section S doesn't replace: today's measurements and pictures, allergies and a pregnancy. */
function keptFromToday(today: Subjective, earlier: Subjective): Subjective {
  const [own, other] = [today.GuoMinShi, earlier.GuoMinShi]
  const GuoMinShi = allergiesIn(own, other) || own || other
  const isMeasured = vitalSigns.some(({ field }) => !is(today[field], ''))
  const signs = isMeasured ? vitalSigns.map(({ field }) => [field, today[field] ?? null]) : []
  const pictures = is(today.TuPianDZ, '') ? {} : { TuPianDZ: today.TuPianDZ }
  // The number of children goes with the history that mentions them.
  const { HunYuShi } = mayBePregnant(today) ? today : earlier
  const isKnown = knowsChildren(today) && today.HunYuShi === HunYuShi
  const { NanHai, NvHai } = isKnown || !knowsChildren(earlier) ? today : earlier
  // The pulse in `MaiBo` isn't copied, because no screen shows it.
  return { ...Object.fromEntries(signs), ...pictures, GuoMinShi, HunYuShi, NanHai, NvHai, MaiBo: today.MaiBo }
}

/**
 * Copies a section of an earlier visit into this one: lists are appended, other sections are replaced. The copy
 * names neither the earlier visit nor its day, isn't charged, and leaves out what was void.
 */
export function takenOver<S extends Section>(
  name: S,
  current: ClinicVisitRecord[S],
  earlier: VisitDetailRow,
  owner: Owner
): ClinicVisitRecord[S] {
  const { field, ids } = visitSections[name]
  const replaced: Record<string, Loose> = {
    ...Object.fromEntries([...ids, ...appointmentIds].map(id => [id, ''])),
    JieZhenUID: asText(owner.JieZhenUID),
    ShouFeiSB: '0',
    KaiDanSJ: null,
    ...(name === 'M' && { KaiDanYSID: owner.KaiDanYSID, KaiDanYSXM: '', ChuFangRQ: null, YiShengZT: '0' })
  }
  const isList = Array.isArray(current)
  const text = JSON.stringify(earlier[field] || (isList ? [] : emptySection(name)))
  const copy = JSON.parse(text, (key, value) => (Object.hasOwn(replaced, key) ? replaced[key] : value))
  if (isList) {
    const valid = copy.filter((one: Diagnosis) => !isVoid(one))
    const copies = name === 'M' ? newPrescriptions(valid) : valid
    const before = name === 'A' && copies.length ? withoutBlank(current as Diagnosis[]) : current
    return [...before, ...copies] as ClinicVisitRecord[S]
  }
  if (name === 'E') return copy
  const today = current as Record<string, Loose>
  if (name === 'S') Object.assign(copy, withoutZeros(copy))
  // A field that is empty in the earlier visit doesn't clear today's.
  if (earlier[field])
    for (const key in emptySection(name)) if (is(copy[key], '') && !is(today[key], '')) copy[key] = today[key]
  if (name === 'S') Object.assign(copy, keptFromToday(today, copy))
  // The syndrome isn't copied, because this section doesn't show it.
  if (name === 'O') copy.ZhengXing = today.ZhengXing ?? null
  for (const id of ids) copy[id] = today[id] ?? null
  return copy
}

/**
 * What a repeat consultation begins with: the earlier visit, but with the patient's measurements and pictures for
 * this one. Exams, labs and treatments that were paid for have been done, so they are left out, unlike in a copy.
 */
export function continued(earlier: VisitDetailRow, owner: Owner, appointment: Appointment = {}) {
  const sent = [...vitalSigns.map(({ field }) => field), 'TuPianDZ'] as const
  const S = {
    ...emptySection('S'),
    ...withoutZeros(Object.fromEntries(sent.map(field => [field, appointment[field] ?? null])))
  }
  const visit = { ...earlier, yiShengJZE: earlier.yiShengJZE && unpaidOrders(earlier.yiShengJZE) }
  return mapSections(name =>
    takenOver(name, name === 'A' ? [] : name === 'S' ? S : emptySection(name), visit, owner)
  )
}
