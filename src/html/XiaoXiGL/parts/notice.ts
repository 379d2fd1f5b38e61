import { dateToStr } from '@/script/dates'
import { asText } from '@/script/serviceValue'
import type { FollowedPatientRow, NoticeRecipient } from '@/script/rows/followUp'
import { storage } from '@/shell/storage'

export const idOf = (patient: FollowedPatientRow) => asText(patient.HuanZheID)

/** The ids of the recipients that `storeRecipients` stored last. */
export const readRecipientIds = (): string[] => storage.get('SelectedIDList') ?? []
export const readRecipients = (): FollowedPatientRow[] => storage.get('SelectedHuanZheList') ?? []

export function storeRecipients(patients: FollowedPatientRow[]): void {
  storage.set('SelectedIDList', patients.map(idOf))
  storage.set('SelectedHuanZheList', patients)
}

export const areAllTicked = (patients: FollowedPatientRow[], tickedIds: Set<string>) =>
  patients.length > 0 && patients.every(patient => tickedIds.has(idOf(patient)))

export const toRecipient = (patient: FollowedPatientRow): NoticeRecipient => ({
  BingRenID: patient.HuanZheID,
  BingRenXM: patient.XingMing,
  BingRenXB: patient.XingBie,
  BingRenNL: patient.NianLing || 0,
  ShouJiHao: patient.ShouJiHao
})

export const getMoBanXX = (day = new Date()) =>
  `请于${dateToStr(day, 'yyyy年M月d日')}前往本院内科复诊。请及时挂号！`
