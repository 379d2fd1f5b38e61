import { warnUnsaved, trackChanges } from '@/kit/form/warnUnsaved'
import { passesRules } from '@/kit/form/passesRules'
import { useService } from '@/script/api'
import type { ServiceValue } from '@/script/serviceValue'
import { M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import { showOutcomeUnknown } from '@/script/outcome'
import type { MeetingBooking, MeetingResult } from '@/script/rows/meetings'
import { session } from '@/script/session'
import { toast } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { bookingRulesOf, dayRulesOf } from './booking'

const bookingActions = {
  AddHuiYi: { successMessage: '预约成功', doneEventName: 'addHuiYiCG' },
  EditHuiYi: { successMessage: '编辑成功', doneEventName: 'editHuiYiCG' },
  DeleteHuiYi: { successMessage: '删除成功', doneEventName: 'editHuiYiCG' }
} as const

/** Checks and saves a booking. The room's id is in storage, where the room picker puts it. */
export function useBookingForm(booking: MeetingBooking, roomIdKey: '新增会议会议室ID' | '编辑会议会议室ID') {
  const page = usePage()
  const { post } = useService()
  const changeTracker = trackChanges(() => [booking, storage.get(roomIdKey)])
  warnUnsaved('会议尚未保存', changeTracker)

  /** `getParams` is a function, since dictated words may still be added to the form before it is sent. */
  const sendChange = oneAtATime(async (action: keyof typeof bookingActions, getParams: () => object) => {
    const answer = await post<MeetingResult>(action, getParams(), { progress: 'modal' })
    if (!answer) return
    const { ResultMessage } = answer
    if (!ResultMessage) return showOutcomeUnknown('服务器没有说明结果')
    toast(ResultMessage, 3000, 'middle')
    if (ResultMessage === bookingActions[action].successMessage)
      page.send(bookingActions[action].doneEventName)
  })

  function saveBooking(action: 'AddHuiYi' | 'EditHuiYi', idParams?: { ID: ServiceValue }) {
    if (!passesRules(bookingRulesOf(booking), M_toast)) return
    sendChange(action, () => ({
      ...idParams,
      HuiYiSID: storage.get(roomIdKey),
      ...booking,
      ChuangJianRID: session('YongHuID')
    }))
  }

  function setDay(day: string | undefined) {
    if (day && passesRules(dayRulesOf(day), M_toast)) booking.HuiYiRQ = day
  }
  return { sendChange, saveBooking, setDay, markSaved: changeTracker.markSaved }
}
