import { asNumber, asText, is } from '@/script/loose'
import type { Appointment } from '@/script/rows/clinic'
import { storage } from '@/shell/storage'
import { openWindow } from '@/shell/windows'
import { keepChoices } from '../windows/choices'

interface AppointmentState {
  text: string
  /** Class of its `tag`. */
  badge: '' | 'orange' | 'grey'
  opens: 'selfReport' | 'visitRecord'
}

/** By `DangQianZT`. */
const states: AppointmentState[] = [
  { text: '已预约', badge: 'orange', opens: 'selfReport' },
  { text: '已退回', badge: 'grey', opens: 'visitRecord' },
  { text: '接诊中', badge: '', opens: 'visitRecord' },
  { text: '已过期', badge: 'grey', opens: 'visitRecord' },
  { text: '已完成', badge: 'grey', opens: 'visitRecord' },
  { text: '已取消', badge: 'grey', opens: 'visitRecord' }
]
const unknown: AppointmentState = { text: '', badge: '', opens: 'visitRecord' }

/** An empty text counts as booked. */
export const stateOf = ({ DangQianZT }: Appointment): AppointmentState =>
  states[DangQianZT === '' ? 0 : (asNumber(DangQianZT) ?? -1)] ?? unknown

/** Tells it from all others. Somebody taken in by card may have a registration, but no appointment. */
export function subjectOf({ YuYueJLUID, GuaHaoID }: Appointment): string | undefined {
  if (!is(YuYueJLUID, '', 0)) return asText(YuYueJLUID)
  // Another one's appointment may have the same number.
  return is(GuaHaoID, '', 0) ? undefined : `registration ${GuaHaoID}`
}

export const isSameAppointment = (one: Appointment, other: Appointment) =>
  !!subjectOf(one) && subjectOf(one) === subjectOf(other)

/** An appointment with what has become of it, if the news is about this one. */
export const withNews = <Row extends Appointment>(row: Row, news: Appointment): Row =>
  isSameAppointment(row, news) ? { ...row, ...news } : row

/** What a queue can be filtered by. */
export const categories = ['全部', ...states.map(state => state.text)]

export const isOfCategory = (appointment: Appointment, category: string) =>
  !category || category === '全部' || category === stateOf(appointment).text

/** The one that the chat, the self-report and the pages of the visit record are about. */
export const chosenAppointment = (): Appointment => storage.get('CF_ZiShu') || {}

/** The pictures that the patient sent along; only web addresses count. */
export const picturesOf = ({ TuPianDZ }: Appointment) =>
  asText(TuPianDZ)
    .split('||')
    .filter(address => /^https?:\/\//i.test(address))

/** Opens a window about an appointment, which is the chosen one for all that opens above. */
export function openAbout(row: Appointment, page: string, pageParam: unknown): void {
  openWindow({ page, pageParam, swipeBack: false, subject: subjectOf(row) })
  keepChoices({ CF_ZiShu: row })
}

/** Opens the conversation with the patient of an appointment. */
export const openChat = (conversation: Appointment) =>
  openAbout(conversation, 'html/YiDongZj/ydzj_ChatContainer', { conversation })
