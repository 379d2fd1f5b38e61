import { unpaidOrders } from '@/kit/orders/record'
import { eachSection, emptySection, visitSections, type Section } from '@/kit/visit/visitSections'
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

/** The visit that takes something over, and its doctor. */
export interface Owner {
  JieZhenUID: Loose
  KaiDanYSID: Loose
}

/** A first visit's S begins as its appointment, and a service may keep these with it. */
const appointmentIds = ['JiuZhenID', 'JiuZhenUID', 'GuaHaoID', 'YuYueJLUID', 'FuZhenYJZID']

/** The hospital has not checked them for this visit. One without valid drugs is left out, and one that no card shows. */
const newPrescriptions = (copies: PrescriptionRecord[]): PrescriptionRecord[] =>
  copies
    .filter(copy => hasCard(copy) && validLines(copy).length)
    .map(copy => {
      // In groups, so that what was given with a voided drug joins no other.
      const lines = validLines({ ...copy, YiShengJZMXList: grouped(copy) }).map(line => ({
        ...line,
        notes: { isUnchecked: true }
      }))
      const next = { ...copy, YiShengJZMXList: lines }
      return lines.length < linesOf(copy).length ? priced(next) : next
    })

/** Prescriptions of an earlier visit that count, but are not taken over: no card would show them. */
export const leftOut = ({ yiShengJZMList }: VisitDetailRow): PrescriptionRecord[] =>
  (yiShengJZMList || []).filter(one => !hasCard(one) && validLines(one).length)

/** What the doctor is told when both visits speak of allergies, and differ. */
export function allergyConflict(today: Subjective, earlier: Subjective = {}): string {
  const [own, other] = [today, earlier].map(({ GuoMinShi }) => asText(GuoMinShi).trim())
  if (!own || !other || !(missingAllergies(own, other).length + missingAllergies(other, own).length))
    return ''
  return `过敏史不一致：本次为“${own}”，所复制的就诊为“${other}”，请核对。`
}

const knowsChildren = ({ NanHai, NvHai }: Subjective) => !is('', NanHai, NvHai)

/** What was measured, sent or said about allergies or a pregnancy in this visit outlasts a copy of S. */
function ofToday(today: Subjective, earlier: Subjective): Subjective {
  const [own, other] = [today.GuoMinShi, earlier.GuoMinShi]
  const GuoMinShi = allergiesIn(own, other) || own || other
  const isMeasured = vitalSigns.some(({ field }) => !is(today[field], ''))
  const signs = isMeasured ? vitalSigns.map(({ field }) => [field, today[field] ?? null]) : []
  const pictures = is(today.TuPianDZ, '') ? {} : { TuPianDZ: today.TuPianDZ }
  // The number of children goes with the history that tells of them.
  const { HunYuShi } = mayBePregnant(today) ? today : earlier
  const isKnown = knowsChildren(today) && today.HunYuShi === HunYuShi
  const { NanHai, NvHai } = isKnown || !knowsChildren(earlier) ? today : earlier
  // No screen shows this pulse.
  return { ...Object.fromEntries(signs), ...pictures, GuoMinShi, HunYuShi, NanHai, NvHai, MaiBo: today.MaiBo }
}

/**
 * A section of an earlier visit as part of this one: lists are appended, the others replace. Nothing in it names the
 * earlier visit or its day any more, nothing is charged, and what was void is left out.
 */
export function takenOver<S extends Section>(
  name: S,
  current: ClinicVisitRecord[S],
  earlier: VisitDetailRow,
  owner: Owner
): ClinicVisitRecord[S] {
  const { field, ids } = visitSections[name]
  const own: Record<string, Loose> = {
    ...Object.fromEntries([...ids, ...appointmentIds].map(id => [id, ''])),
    JieZhenUID: asText(owner.JieZhenUID),
    ShouFeiSB: '0',
    KaiDanSJ: null,
    ...(name === 'M' && { KaiDanYSID: owner.KaiDanYSID, KaiDanYSXM: '', ChuFangRQ: null, YiShengZT: '0' })
  }
  const isList = Array.isArray(current)
  const text = JSON.stringify(earlier[field] || (isList ? [] : emptySection(name)))
  const copy = JSON.parse(text, (key, value) => (Object.hasOwn(own, key) ? own[key] : value))
  if (isList) {
    const valid = copy.filter((one: Diagnosis) => !isVoid(one))
    const copies = name === 'M' ? newPrescriptions(valid) : valid
    const before = name === 'A' && copies.length ? withoutBlank(current as Diagnosis[]) : current
    return [...before, ...copies] as ClinicVisitRecord[S]
  }
  if (name === 'E') return copy
  const today = current as Record<string, Loose>
  if (name === 'S') Object.assign(copy, withoutZeros(copy))
  // What the earlier visit leaves open takes nothing away.
  if (earlier[field])
    for (const key in emptySection(name)) if (is(copy[key], '') && !is(today[key], '')) copy[key] = today[key]
  if (name === 'S') Object.assign(copy, ofToday(today, copy))
  // No screen shows the syndrome.
  if (name === 'O') copy.ZhengXing = today.ZhengXing ?? null
  for (const id of ids) copy[id] = today[id] ?? null
  return copy
}

/**
 * What a repeat consultation begins with: the earlier visit, but what the patient has measured and sent for this one.
 * Exams, labs and treatments that were paid for have been done: they are ordered again only by a copy.
 */
export function continued(earlier: VisitDetailRow, owner: Owner, appointment: Appointment = {}) {
  const sent = [...vitalSigns.map(({ field }) => field), 'TuPianDZ'] as const
  const S = {
    ...emptySection('S'),
    ...withoutZeros(Object.fromEntries(sent.map(field => [field, appointment[field] ?? null])))
  }
  const visit = { ...earlier, yiShengJZE: earlier.yiShengJZE && unpaidOrders(earlier.yiShengJZE) }
  return eachSection(name =>
    takenOver(name, name === 'A' ? [] : name === 'S' ? S : emptySection(name), visit, owner)
  )
}
