import { subjectOf } from '@/kit/clinic/appointment'
import { cardsOf, unpaidOrders } from '@/kit/orders/record'
import {
  eachSection,
  emptySection,
  sectionNames,
  visitSections,
  type Section
} from '@/kit/visit/visitSections'
import type { VisitParams } from '@/kit/visit/openVisit'
import { asNumber, asText, is, type Loose } from '@/script/loose'
import type { Appointment } from '@/script/rows/clinic'
import type {
  ClinicVisitRecord,
  Diagnosis,
  PrescriptionRecord,
  Subjective,
  VisitDetailRow,
  VisitRecordBundle
} from '@/script/rows/visit'
import { missingAllergies } from '../../parts/allergies'
import { hasNoDiagnosis } from '../../parts/diagnoses'
import {
  grouped,
  hasCard,
  isHerbal,
  isVoid,
  linesOf,
  priced,
  validLines,
  withGroupNumbers
} from '../../parts/prescription'
import { mayBePregnant } from '../../parts/summary'
import { vitalSigns } from '../../parts/vitalSigns'
import type { Draft } from './merge'

/** A new or running repeat consultation starts from the visit that it builds on. */
export const buildsOnEarlier = ({ First, JieZhenJson }: VisitParams) =>
  (!!First || is(JieZhenJson.DangQianZT, 2)) && !is(JieZhenJson.FuZhenYJZID, '', 0)

export const lookupKey = (params: VisitParams) =>
  buildsOnEarlier(params) ? `MZ${params.JieZhenJson.FuZhenYJZID}` : (params.JieZhenJson.GuaHaoID ?? '')

export const recordOf = (row: VisitDetailRow) =>
  eachSection(name => row[visitSections[name].field] || emptySection(name))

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
  if (!own || !other || own === other) return ''
  return `过敏史不一致：本次为“${own}”，所复制的就诊为“${other}”，请核对。`
}

const knowsChildren = ({ NanHai, NvHai }: Subjective) => !is('', NanHai, NvHai)

/** What was measured, sent or said about allergies or a pregnancy in this visit outlasts a copy of S. */
function ofToday(today: Subjective, earlier: Subjective): Subjective {
  const [own, other] = [today.GuoMinShi, earlier.GuoMinShi]
  const named = [...(is(own, '', '无') ? [] : [own]), ...missingAllergies(other, own)]
  const GuoMinShi = named.join('、') || own || other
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
  const own = new Map<string, Loose>([...ids, ...appointmentIds].map(id => [id, '']))
  own.set('JieZhenUID', asText(owner.JieZhenUID)).set('ShouFeiSB', '0')
  if (name === 'M') {
    own.set('KaiDanYSID', owner.KaiDanYSID).set('KaiDanYSXM', '').set('ChuFangRQ', null).set('KaiDanSJ', null)
    own.set('YiShengZT', '0')
  }
  if (name === 'E') own.set('KaiDanSJ', null)
  const isList = Array.isArray(current)
  const text = JSON.stringify(earlier[field] || (isList ? [] : emptySection(name)))
  const copy = JSON.parse(text, (key, value) => (own.has(key) ? own.get(key) : value))
  if (isList) {
    const valid = copy.filter((one: Diagnosis) => !isVoid(one))
    return [...current, ...(name === 'M' ? newPrescriptions(valid) : valid)] as ClinicVisitRecord[S]
  }
  if (name === 'E') return copy
  const today = current as Record<string, Loose>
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
    ...Object.fromEntries(sent.map(field => [field, appointment[field] ?? null]))
  }
  const visit = { ...earlier, yiShengJZE: earlier.yiShengJZE && unpaidOrders(earlier.yiShengJZE) }
  return eachSection(name =>
    takenOver(name, name === 'A' ? [] : name === 'S' ? S : emptySection(name), visit, owner)
  )
}

export const bundleOf = (
  YuYueJL: Appointment,
  { S, O, A, P, M, E }: ClinicVisitRecord
): VisitRecordBundle => ({
  YuYueJL,
  YiShengJZSList: [S],
  YiShengJZOList: [O],
  YiShengJZAList: A,
  YiShengJZPList: [P],
  YiShengJZMList: M.map(withGroupNumbers),
  YiShengJZE: E
})

/** What is sent: without the notes that only the phone needs. */
export const withoutNotes = (record: ClinicVisitRecord): ClinicVisitRecord => ({
  ...record,
  M: record.M.map(prescription => ({
    ...prescription,
    YiShengJZMXList: linesOf(prescription).map(({ notes: _, ...line }) => line)
  }))
})

interface SavedDraft extends VisitRecordBundle, Partial<Omit<Draft, 'record'>> {
  /** An earlier version of the app didn't keep which sections were changed. */
  isChanged?: boolean
}

const samePatient = ['YuYueJLUID', 'BingRenID', 'JiuZhenKH', 'BingRenXM'] as const

/** The record in a draft's text, if it is readable and surely this appointment's. */
export function draftFor(appointment: Appointment, mess = ''): Draft | undefined {
  if (!subjectOf(appointment)) return
  try {
    const draft: SavedDraft = JSON.parse(mess)
    if (!samePatient.every(field => is(draft.YuYueJL[field], appointment[field]))) return
    const record = recordOf({
      yiShengJZS: draft.YiShengJZSList[0],
      yiShengJZO: draft.YiShengJZOList[0],
      yiShengJZAList: draft.YiShengJZAList,
      yiShengJZP: draft.YiShengJZPList[0],
      yiShengJZMList: draft.YiShengJZMList,
      yiShengJZE: draft.YiShengJZE
    })
    const { changed = draft.isChanged ? sectionNames : [], held } = draft
    return { record, changed, held }
  } catch {
    return undefined
  }
}

/** The first of the `unseen` sections that would order something. */
export function unseenOrders({ M, E }: ClinicVisitRecord, unseen: Set<Section>): Section | undefined {
  const orders = { M: M.flatMap(validLines), E: cardsOf(E).flatMap(card => card.items) }
  return (['M', 'E'] as const).find(name => unseen.has(name) && orders[name].length)
}

/** What keeps a visit from being finished, in the order in which it is told. */
export const finishRules = ({ A, M }: ClinicVisitRecord): [boolean, string][] => [
  [hasNoDiagnosis(A), '请输入诊断'],
  ...M.filter(one => isHerbal(one) && !isVoid(one)).flatMap(
    ({ ZhongYaoTS, YaoPinTSFFMC }): [boolean, string][] => [
      [!asNumber(ZhongYaoTS), '草药处方贴数不能为空'],
      [is(YaoPinTSFFMC, ''), '草药方用法不能为空']
    ]
  )
]

/** "^11^12^", or '' without patent medicines. */
export function patentDrugIds({ M }: ClinicVisitRecord): string {
  const drugs = M.filter(({ ChuFangLX }) => is(ChuFangLX, 2)).flatMap(validLines)
  return drugs.length ? `^${drugs.map(drug => drug.YaoPinID).join('^')}^` : ''
}
