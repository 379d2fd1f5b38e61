import { asNumber, asText, equals, firstId, type ServiceValue } from '@/script/serviceValue'
import type { Appointment } from '@/script/rows/clinic'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { storeChoices } from '../windows/choices'

interface AppointmentState {
  text: string
  /** CSS class of the state's tag. */
  tagClass: '' | 'orange' | 'grey'
  openedPage: 'selfReport' | 'visitRecord'
}

/** States by `DangQianZT`. */
const appointmentStates: AppointmentState[] = [
  { text: '已预约', tagClass: 'orange', openedPage: 'selfReport' },
  { text: '已退回', tagClass: 'grey', openedPage: 'visitRecord' },
  { text: '接诊中', tagClass: '', openedPage: 'visitRecord' },
  { text: '已过期', tagClass: 'grey', openedPage: 'visitRecord' },
  { text: '已完成', tagClass: 'grey', openedPage: 'visitRecord' },
  { text: '已取消', tagClass: 'grey', openedPage: 'visitRecord' }
]
const unknownState: AppointmentState = { text: '', tagClass: '', openedPage: 'visitRecord' }

/** An empty text in `DangQianZT` counts as booked, a missing value as unknown. */
export function stateOf({ DangQianZT }: Appointment): AppointmentState {
  const isEmptyText = typeof DangQianZT === 'string' && equals(DangQianZT, '')
  return appointmentStates[isEmptyText ? 0 : (asNumber(DangQianZT) ?? -1)] ?? unknownState
}

/** Identifies an appointment. A patient added by card may have a registration, but no appointment. */
export function appointmentKeyOf({ YuYueJLUID, GuaHaoID }: Appointment): string | undefined {
  if (!equals(YuYueJLUID, '', 0)) return asText(YuYueJLUID)
  // An appointment may have the same number as a registration.
  return equals(GuaHaoID, '', 0) ? undefined : `registration ${GuaHaoID}`
}

export const isSameAppointment = (one: Appointment, other: Appointment) =>
  !!appointmentKeyOf(one) && equals(appointmentKeyOf(one), appointmentKeyOf(other))

/** The id of the appointment's visit, under whichever name it has. */
export const visitIdOf = ({ JiuZhenID, JieZhenUID, JiuZhenUID }: Appointment): ServiceValue =>
  firstId(JiuZhenID, JieZhenUID, JiuZhenUID)

/** Whether a visit with this id is the appointment's own. */
export const isVisitOf = (
  { JiuZhenID, JieZhenUID, JiuZhenUID }: Appointment,
  visitId: ServiceValue
): boolean => !equals(visitId, '', 0) && equals(visitId, JiuZhenID, JieZhenUID, JiuZhenUID)

export const withUpdate = <Row extends Appointment>(row: Row, update: Appointment): Row =>
  isSameAppointment(row, update) ? { ...row, ...update } : row

/** The choices of a queue's filter. */
export const appointmentCategories = ['全部', ...appointmentStates.map(state => state.text)]

export const isOfCategory = (appointment: Appointment, category: string) =>
  !category || category === '全部' || category === stateOf(appointment).text

/** The appointment that the chat, the self-report and the pages of the visit record are about. */
export const chosenAppointment = (): Appointment => storage.get('CF_ZiShu') || {}

/** The pictures that the patient sent along; only web addresses count. */
export const pictureUrlsOf = ({ TuPianDZ }: Appointment) =>
  asText(TuPianDZ)
    .split('||')
    .filter(address => /^https?:\/\//i.test(address))

/** Opens a window about an appointment, which becomes the `chosenAppointment` for all windows opened from there. */
export function openAppointmentPage(appointment: Appointment, page: string, pageParam: unknown): void {
  openWindow({ page, pageParam, swipeBack: false, subject: appointmentKeyOf(appointment) })
  storeChoices({ CF_ZiShu: appointment })
}

export const openChat = (appointment: Appointment) =>
  openAppointmentPage(appointment, 'html/YiDongZj/ydzj_ChatContainer', { conversation: appointment })
