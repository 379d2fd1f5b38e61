import { subjectOf } from '@/kit/clinic/appointment'
import { cardsOf } from '@/kit/orders/record'
import { mapSections, emptySection, visitSections, type Section } from '@/kit/visit/visitSections'
import type { VisitParams } from '@/kit/visit/openVisit'
import { asNumber, is } from '@/script/loose'
import type { Appointment } from '@/script/rows/clinic'
import type { ClinicVisitRecord, VisitDetailRow, VisitRecordBundle } from '@/script/rows/visit'
import { hasNoDiagnosis, withoutBlank } from '../../parts/diagnoses'
import { isHerbal, isVoid, linesOf, validLines, withGroupNumbers } from '../../parts/prescription'
import { withoutZeros } from '../../parts/vitalSigns'
import { unwrittenIn } from './compare'

/** A new or running repeat consultation starts with the contents of the earlier visit that it builds on. */
export const buildsOnEarlier = ({ First, JieZhenJson }: VisitParams) =>
  (!!First || is(JieZhenJson.DangQianZT, 2)) && !is(JieZhenJson.FuZhenYJZID, '', 0)

export const lookupKey = (params: VisitParams) =>
  buildsOnEarlier(params) ? `MZ${params.JieZhenJson.FuZhenYJZID}` : (params.JieZhenJson.GuaHaoID ?? '')

const sectionsOf = (row: VisitDetailRow) =>
  mapSections(name => row[visitSections[name].field] || emptySection(name))

export function recordOf(row: VisitDetailRow): ClinicVisitRecord {
  const record = sectionsOf(row)
  return { ...record, S: withoutZeros(record.S) }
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

/** As it is sent: without blank diagnoses and the notes that only the phone needs. */
export const sendable = (record: ClinicVisitRecord): ClinicVisitRecord => ({
  ...record,
  A: withoutBlank(record.A),
  M: record.M.map(prescription => ({
    ...prescription,
    YiShengJZMXList: linesOf(prescription).map(({ notes: _, ...line }) => line)
  }))
})

/** A visit on the phone. */
export interface Draft {
  phone: ClinicVisitRecord
  /**
   * The visit without the phone's changes: what the hospital had when it was last read. Where nobody had written
   * anything, it is the patient's self-report, or what a repeat visit took over from the earlier one.
   */
  before: ClinicVisitRecord
  /** Names what nobody had written at the hospital: texts by their fields, lists by their sections. */
  unwritten: string[]
  /** What a finish (完成就诊) has sent, while it is unknown whether it was saved. */
  sent?: ClinicVisitRecord
}

/** In drafts of an earlier app version, `known` is what is now `before`, and `before` is the hospital's record. */
type SavedDraft = VisitRecordBundle & Partial<Omit<Draft, 'phone'>> & { known?: ClinicVisitRecord }

const samePatient = ['YuYueJLUID', 'BingRenID', 'JiuZhenKH', 'BingRenXM'] as const

/** Reads a draft. Undefined if it is unreadable or may belong to another appointment. */
export function draftFor(
  appointment: Appointment,
  mess = ''
): (Pick<Draft, 'phone'> & Partial<Draft>) | undefined {
  if (!subjectOf(appointment)) return
  try {
    const draft: SavedDraft = JSON.parse(mess)
    if (!samePatient.every(field => is(draft.YuYueJL[field], appointment[field]))) return
    // Unlike a service's zeros, those in a draft were typed.
    const phone = sectionsOf({
      yiShengJZS: draft.YiShengJZSList[0],
      yiShengJZO: draft.YiShengJZOList[0],
      yiShengJZAList: draft.YiShengJZAList,
      yiShengJZP: draft.YiShengJZPList[0],
      yiShengJZMList: draft.YiShengJZMList,
      yiShengJZE: draft.YiShengJZE
    })
    const { known, before, sent } = draft
    if (!before) return { phone }
    const unwritten = draft.unwritten ?? unwrittenIn(before, appointment)
    return { phone, before: known ?? before, unwritten, sent }
  } catch {
    return undefined
  }
}

/** The first of the `unseen` sections that would order something. */
export function unseenOrders({ M, E }: ClinicVisitRecord, unseen: Set<Section>): Section | undefined {
  const orders = { M: M.flatMap(validLines), E: cardsOf(E).flatMap(card => card.items) }
  return (['M', 'E'] as const).find(name => unseen.has(name) && orders[name].length)
}

/** What prevents finishing the visit. The doctor is told of the first that applies. */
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
