import { storeChoices } from '@/kit/windows/choices'
import { useService } from '@/script/api'
import { asText, equals, type ServiceValue } from '@/script/serviceValue'
import { mask } from '@/script/mask'
import { M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import type { AdmissionApplication } from '@/script/rows/admission'
import type { ExamBookingRecord } from '@/script/rows/examBooking'
import { openWindow } from '@/shell/windows'
import { openAdmissionApplication, openExamBooking, openRegistration } from '../../../parts/bookingWindows'
import { destinationOf, type Booking, type Destination } from './booking'

/** Without an id, a service might answer with somebody else's report. */
const isMissing = (id: ServiceValue) => equals(id, '', 0)

/** Returns a function that opens a booking, or the report or record that it has led to at the partner hospital. */
export function useOpenBooking() {
  const { postList } = useService()

  async function loadExamNumber({ id: JIANCHAID, examNumber }: Booking) {
    if (!isMissing(examNumber)) return examNumber
    if (isMissing(JIANCHAID)) return ''
    const rows = await postList<ExamBookingRecord>('GetJianChaMX', { JIANCHAID }, { progress: 'modal' })
    return rows && asText(rows[0]?.JIANCHAHAO)
  }

  const openerByDestination: Record<Destination, (booking: Booking) => unknown> = {
    registration: ({ id, hospitalId }) => openRegistration(id, hospitalId),
    exam: ({ id, formNumber, hospitalId }) => openExamBooking(id, formNumber, hospitalId),
    application: ({ id }) => openAdmissionApplication(id),

    async report(booking) {
      const JianChaHao = isMissing(booking.hospitalId) ? '' : await loadExamNumber(booking)
      if (JianChaHao === undefined) return
      if (isMissing(JianChaHao)) return M_toast('检查号获取失败,请重试。')
      const patientLabel = mask('name', booking.patientName)
      const pageParam = { JianChaHao, JiGouDM: booking.hospitalId, whose: patientLabel }
      openWindow({ page: 'html/DrUnion/NewBR/BingRenJCBGMXContainer', pageParam })
    },

    async record({ id: RuYuanSQID, hospitalName }) {
      const rows = isMissing(RuYuanSQID)
        ? []
        : await postList<AdmissionApplication>('GetRuYuanSQXQ', { RuYuanSQID }, { progress: 'modal' })
      if (!rows) return
      const { BingRenID, XingMing, HospitalID } = rows[0] ?? {}
      if (isMissing(BingRenID) || isMissing(HospitalID)) return M_toast('获取病人失败,请重试。')
      storeChoices({
        住院病人_ID: asText(BingRenID),
        住院病人_姓名: asText(XingMing),
        住院病人_医院ID: asText(HospitalID),
        住院病人_医院名称: asText(hospitalName)
      })
      openWindow({ page: 'html/DrUnion/NewBR/BingRenZYMX', reload: true })
    }
  }

  return oneAtATime(async (booking: Booking) => {
    const destination = destinationOf(booking)
    if (destination) await openerByDestination[destination](booking)
  })
}
