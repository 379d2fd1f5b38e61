import { dateToStr } from '@/script/dates'
import { asText } from '@/script/loose'
import type { FollowedPatientRow, NoticeRecipient } from '@/script/rows/followUp'
import { storage } from '@/shell/storage'

export const idOf = (patient: FollowedPatientRow) => asText(patient.HuanZheID)

/** The ids of the recipients that `select` stored last. */
export const selectedIds = (): string[] => storage.get('SelectedIDList') ?? []
export const selectedPatients = (): FollowedPatientRow[] => storage.get('SelectedHuanZheList') ?? []

export function select(patients: FollowedPatientRow[]): void {
  storage.set('SelectedIDList', patients.map(idOf))
  storage.set('SelectedHuanZheList', patients)
}

export const areAllTicked = (patients: FollowedPatientRow[], ticked: Set<string>) =>
  patients.length > 0 && patients.every(patient => ticked.has(idOf(patient)))

export const recipient = (patient: FollowedPatientRow): NoticeRecipient => ({
  BingRenID: patient.HuanZheID,
  BingRenXM: patient.XingMing,
  BingRenXB: patient.XingBie,
  BingRenNL: patient.NianLing || 0,
  ShouJiHao: patient.ShouJiHao
})

export const getMoBanXX = (day = new Date()) =>
  `请于${dateToStr(day, 'yyyy年M月d日')}前往本院内科复诊。请及时挂号！`
