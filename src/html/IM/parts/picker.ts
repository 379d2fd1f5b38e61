import { equals, type ServiceValue } from '@/script/serviceValue'
import type { ChatPatient, ConsultationRecord, ConversationRef } from '@/script/rows/chat'
import type { ContactRecord } from '@/script/rows/staff'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'

export interface ChatParams {
  conversation: ConversationRef
  type?: '会诊'
  BingRenXX?: ChatPatient
  HuiZhenXX?: ConsultationRecord
}

/** Parameters of both pages of the people picker. */
export interface PickerParams extends Pick<ChatParams, 'type' | 'BingRenXX'> {
  /** The chosen people join the discussion whose information page is open. */
  addMember?: boolean
  keshiID?: ServiceValue
  keshiMC?: ServiceValue
}

export type PickerPerson = ContactRecord & { HospitalID: ServiceValue }

/** People who have never used the app have no user id, only a staff number. */
export const isSamePerson = (one: PickerPerson, other: PickerPerson) =>
  equals(one.YongHuID, other.YongHuID) &&
  (!equals(one.YongHuID, '') || equals(one.ZhiGongGH, other.ZhiGongGH))

/** People in the order in which they were ticked. */
export const readChosenPeople = () => storage.get('IMselectPeople') ?? []

/** Opens the people picker with nobody chosen. */
export function openPeoplePicker(pageParam?: PickerParams): void {
  storage.set('IMselectPeople', [])
  openWindow({ page: 'html/IM/IMYongHuKeShiLB_win', pageParam, reload: true })
}
