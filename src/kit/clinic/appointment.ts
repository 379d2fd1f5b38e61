import { asNumber, asText, is } from '@/script/loose'
import type { Appointment } from '@/script/rows/clinic'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { keepChoices } from '../windows/choices'

interface AppointmentState {
  text: string
  /** CSS class of the state's tag. */
  badge: '' | 'orange' | 'grey'
  opens: 'selfReport' | 'visitRecord'
}

/** States by `DangQianZT`. */
const states: AppointmentState[] = [
  { text: '已预约', badge: 'orange', opens: 'selfReport' },
  { text: '已退回', badge: 'grey', opens: 'visitRecord' },
  { text: '接诊中', badge: '', opens: 'visitRecord' },
  { text: '已过期', badge: 'grey', opens: 'visitRecord' },
  { text: '已完成', badge: 'grey', opens: 'visitRecord' },
  { text: '已取消', badge: 'grey', opens: 'visitRecord' }
]
const unknown: AppointmentState = { text: '', badge: '', opens: 'visitRecord' }

/** An empty `DangQianZT` counts as booked. */
export const stateOf = ({ DangQianZT }: Appointment): AppointmentState =>
  states[DangQianZT === '' ? 0 : (asNumber(DangQianZT) ?? -1)] ?? unknown

/** Identifies an appointment. A patient added by card may have a registration, but no appointment. */
export function subjectOf({ YuYueJLUID, GuaHaoID }: Appointment): string | undefined {
  if (!is(YuYueJLUID, '', 0)) return asText(YuYueJLUID)
  // An appointment may have the same number as a registration.
  return is(GuaHaoID, '', 0) ? undefined : `registration ${GuaHaoID}`
}

export const isSameAppointment = (one: Appointment, other: Appointment) =>
  !!subjectOf(one) && subjectOf(one) === subjectOf(other)

export const withNews = <Row extends Appointment>(row: Row, news: Appointment): Row =>
  isSameAppointment(row, news) ? { ...row, ...news } : row

/** The choices of a queue's filter. */
export const categories = ['全部', ...states.map(state => state.text)]

export const isOfCategory = (appointment: Appointment, category: string) =>
  !category || category === '全部' || category === stateOf(appointment).text

/** The appointment that the chat, the self-report and the pages of the visit record are about. */
export const chosenAppointment = (): Appointment => storage.get('CF_ZiShu') || {}

/** The pictures that the patient sent along; only web addresses count. */
export const picturesOf = ({ TuPianDZ }: Appointment) =>
  asText(TuPianDZ)
    .split('||')
    .filter(address => /^https?:\/\//i.test(address))

/** Opens a window about an appointment, which becomes the `chosenAppointment` for all windows opened from there. */
export function openAbout(row: Appointment, page: string, pageParam: unknown): void {
  openWindow({ page, pageParam, swipeBack: false, subject: subjectOf(row) })
  keepChoices({ CF_ZiShu: row })
}

export const openChat = (conversation: Appointment) =>
  openAbout(conversation, 'html/YiDongZj/ydzj_ChatContainer', { conversation })
