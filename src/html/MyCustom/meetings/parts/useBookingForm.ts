import { warnUnsaved, changesOf } from '@/kit/form/warnUnsaved'
import { passes } from '@/kit/form/passes'
import { useService } from '@/script/api'
import type { Loose } from '@/script/loose'
import { M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import { showOutcomeUnknown } from '@/script/outcome'
import type { Booking, MeetingResult } from '@/script/rows/meetings'
import { session } from '@/script/session'
import { toast } from '@/shell/dialogs'
import { usePage } from '@/shell/page'
import { storage } from '@/shell/storage'
import { bookingRules, dayRules } from './booking'

const writes = {
  AddHuiYi: { done: '预约成功', event: 'addHuiYiCG' },
  EditHuiYi: { done: '编辑成功', event: 'editHuiYiCG' },
  DeleteHuiYi: { done: '删除成功', event: 'editHuiYiCG' }
} as const

/** Checks and saves a booking. The room's id is in storage, where the room picker puts it. */
export function useBookingForm(booking: Booking, roomKey: '新增会议会议室ID' | '编辑会议会议室ID') {
  const page = usePage()
  const { post } = useService()
  const isChanged = changesOf(() => [booking, storage.get(roomKey)])
  warnUnsaved('会议尚未保存', isChanged)

  /** `params` is a function, since dictated words may still be added to the form before it is sent. */
  const write = oneAtATime(async (action: keyof typeof writes, params: () => object) => {
    const answer = await post<MeetingResult>(action, params(), { progress: 'modal' })
    if (!answer) return
    const { ResultMessage } = answer
    if (!ResultMessage) return showOutcomeUnknown('服务器没有说明结果')
    toast(ResultMessage, 3000, 'middle')
    if (ResultMessage === writes[action].done) page.send(writes[action].event)
  })

  function save(action: 'AddHuiYi' | 'EditHuiYi', id?: { ID: Loose }) {
    if (!passes(bookingRules(booking), M_toast)) return
    write(action, () => ({
      ...id,
      HuiYiSID: storage.get(roomKey),
      ...booking,
      ChuangJianRID: session('YongHuID')
    }))
  }

  function takeDay(day: string | undefined) {
    if (day && passes(dayRules(day), M_toast)) booking.HuiYiRQ = day
  }
  return { write, save, takeDay, keepStored: isChanged.keep }
}
