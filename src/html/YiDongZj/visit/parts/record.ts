import { appointmentKeyOf } from '@/kit/clinic/appointment'
import { cardsOf } from '@/kit/orders/record'
import { mapSections, createEmptySection, visitSections, type Section } from '@/kit/visit/visitSections'
import type { VisitParams } from '@/kit/visit/openVisit'
import { asNumber, equals } from '@/script/serviceValue'
import type { Appointment } from '@/script/rows/clinic'
import type { ClinicVisitRecord, VisitDetailRow, VisitRecordBundle } from '@/script/rows/visit'
import { hasNoDiagnosis, withoutBlankDiagnoses } from '../../parts/diagnoses'
import { withGroupNumbers } from '../../parts/drugGroups'
import { isHerbal, isVoid, linesOf, validLinesOf } from '../../parts/prescription'
import { withoutZeros } from '../../parts/vitalSigns'
import { findUnwrittenFields } from './compare'

/** A new or running repeat visit starts with the contents of the earlier visit that it builds on. */
export const buildsOnEarlierVisit = ({ First, JieZhenJson }: VisitParams) =>
  (!!First || equals(JieZhenJson.DangQianZT, 2)) && !equals(JieZhenJson.FuZhenYJZID, '', 0)

export const recordLookupKeyFor = (params: VisitParams) =>
  buildsOnEarlierVisit(params) ? `MZ${params.JieZhenJson.FuZhenYJZID}` : (params.JieZhenJson.GuaHaoID ?? '')

const sectionsOf = (row: VisitDetailRow) =>
  mapSections(name => row[visitSections[name].field] || createEmptySection(name))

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
export const toSendable = (record: ClinicVisitRecord): ClinicVisitRecord => ({
  ...record,
  A: withoutBlankDiagnoses(record.A),
  M: record.M.map(prescription => ({
    ...prescription,
    YiShengJZMXList: linesOf(prescription).map(({ notes: _, ...line }) => line)
  }))
})

/** A visit on the phone. */
export interface Draft {
  phoneRecord: ClinicVisitRecord
  /**
   * The visit without the phone's changes: what the hospital had when it was last read. If that was no record at all,
   * it is the patient's self-report, or what a repeat visit took over from the earlier one.
   */
  before: ClinicVisitRecord
  /** Names what nobody had written at the hospital: texts by their fields, lists by their sections. */
  unwritten: string[]
  /** What a finish (完成就诊) has sent, while it is unknown whether it was saved. */
  sent?: ClinicVisitRecord
}

/** In drafts of an earlier app version, `known` is what is now `before`, and `before` is the hospital's record. */
type StoredDraft = VisitRecordBundle & Partial<Omit<Draft, 'phoneRecord'>> & { known?: ClinicVisitRecord }

const identityFields = ['YuYueJLUID', 'BingRenID', 'JiuZhenKH', 'BingRenXM'] as const

/** Reads a draft. Undefined if it is unreadable or may belong to another appointment. */
export function parseDraft(
  appointment: Appointment,
  draftText = ''
): (Pick<Draft, 'phoneRecord'> & Partial<Draft>) | undefined {
  if (!appointmentKeyOf(appointment)) return
  try {
    const draft: StoredDraft = JSON.parse(draftText)
    if (!identityFields.every(field => equals(draft.YuYueJL[field], appointment[field]))) return
    // Unlike a service's zeros, those in a draft were typed.
    const phoneRecord = sectionsOf({
      yiShengJZS: draft.YiShengJZSList[0],
      yiShengJZO: draft.YiShengJZOList[0],
      yiShengJZAList: draft.YiShengJZAList,
      yiShengJZP: draft.YiShengJZPList[0],
      yiShengJZMList: draft.YiShengJZMList,
      yiShengJZE: draft.YiShengJZE
    })
    const { known: knownRecord, before: previousRecord, sent } = draft
    if (!previousRecord) return { phoneRecord }
    const unwrittenFields = draft.unwritten ?? findUnwrittenFields(previousRecord, appointment)
    return { phoneRecord, before: knownRecord ?? previousRecord, unwritten: unwrittenFields, sent }
  } catch {
    return undefined
  }
}

/** The first of the `unseenSections` that would order something. */
export function findUnseenOrderSection(
  { M, E }: ClinicVisitRecord,
  unseenSections: Set<Section>
): Section | undefined {
  const orders = { M: M.flatMap(validLinesOf), E: cardsOf(E).flatMap(card => card.items) }
  return (['M', 'E'] as const).find(name => unseenSections.has(name) && orders[name].length)
}

/** What prevents finishing the visit. The doctor is told of the first that applies. */
export const finishRulesFor = ({ A, M }: ClinicVisitRecord): [boolean, string][] => [
  [hasNoDiagnosis(A), '请输入诊断'],
  ...M.filter(prescription => isHerbal(prescription) && !isVoid(prescription)).flatMap(
    ({ ZhongYaoTS, YaoPinTSFFMC }): [boolean, string][] => [
      [!asNumber(ZhongYaoTS), '草药处方贴数不能为空'],
      [equals(YaoPinTSFFMC, ''), '草药方用法不能为空']
    ]
  )
]

/** "^11^12^", or '' without patent medicines. */
export function joinPatentDrugIds({ M }: ClinicVisitRecord): string {
  const drugs = M.filter(({ ChuFangLX }) => equals(ChuFangLX, 2)).flatMap(validLinesOf)
  return drugs.length ? `^${drugs.map(drug => drug.YaoPinID).join('^')}^` : ''
}
