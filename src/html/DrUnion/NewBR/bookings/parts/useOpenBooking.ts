import { keepChoices } from '@/kit/windows/choices'
import { useService } from '@/script/api'
import { asText } from '@/script/loose'
import { mask } from '@/script/mask'
import { M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import type { ApplicationDetail } from '@/script/rows/admission'
import type { ExamBookingRecord } from '@/script/rows/examBooking'
import { openWindow } from '@/shell/windows'
import { openApplication, openExamBooking, openRegistration } from '../../../parts/bookingWindows'
import { destination, type Booking, type Destination } from './booking'

/** Returns a function that opens a booking, or the report or record that it has led to at the partner hospital. */
export function useOpenBooking() {
  const { postList } = useService()

  async function examNumberOf({ id: JIANCHAID, examNumber }: Booking) {
    if (asText(examNumber)) return examNumber
    const rows = await postList<ExamBookingRecord>('GetJianChaMX', { JIANCHAID }, { progress: 'modal' })
    if (rows && !asText(rows[0]?.JIANCHAHAO)) M_toast('检查号获取失败,请重试。')
    return rows?.[0]?.JIANCHAHAO
  }

  const openers: Record<Destination, (booking: Booking) => unknown> = {
    registration: ({ id, hospitalId }) => openRegistration(id, hospitalId),
    exam: ({ id, formNumber, hospitalId }) => openExamBooking(id, formNumber, hospitalId),
    application: ({ id }) => openApplication(id),

    async report(booking) {
      const JianChaHao = await examNumberOf(booking)
      if (!asText(JianChaHao)) return
      const whose = mask('name', booking.patient)
      const pageParam = { JianChaHao, JiGouDM: booking.hospitalId, whose }
      openWindow({ page: 'html/DrUnion/NewBR/BingRenJCBGMXContainer', pageParam })
    },

    async record({ id: RuYuanSQID, hospital }) {
      const rows = await postList<ApplicationDetail>('GetRuYuanSQXQ', { RuYuanSQID }, { progress: 'modal' })
      if (!rows) return
      if (!rows.length) return M_toast('获取病人失败,请重试。')
      const { BingRenID, XingMing, HospitalID } = rows[0]
      keepChoices({
        住院病人_ID: asText(BingRenID),
        住院病人_姓名: asText(XingMing),
        住院病人_医院ID: asText(HospitalID),
        住院病人_医院名称: asText(hospital)
      })
      openWindow({ page: 'html/DrUnion/NewBR/BingRenZYMX', reload: true })
    }
  }

  return oneAtATime(async (booking: Booking) => {
    const to = destination(booking)
    if (to) await openers[to](booking)
  })
}
