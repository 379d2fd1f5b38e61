import { isSameAppointment } from '@/kit/clinic/appointment'
import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { findRow } from '@/kit/list/findRow'
import { useService } from '@/script/api'
import { is } from '@/script/loose'
import { M_alert } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import type { VisitDetailRow } from '@/script/rows/visit'
import { session } from '@/script/session'
import { savingWhileOpen } from '@/shell/pendingInputs'
import { usePage } from '@/shell/page'

/** Loads the hospital's version of a visit before it is finished: it may have been edited at a computer. */
export function useHospitalVisit() {
  const page = usePage()
  const { postList } = useService()

  /** If an appointment was accepted elsewhere, only the queue knows its registration number. */
  async function inQueue(appointment: Appointment) {
    const asked = { YuYueKSID: clinicSettings().KeShiID ?? '', YuYueYSID: session('ZhiGongID') }
    const found = await findRow(
      DangQianYe => postList<Appointment>('GetYuYueJL', { ...asked, DangQianYe }, { progress: 'modal' }),
      row => isSameAppointment(row, appointment),
      1
    )
    return found === null ? appointment : found
  }

  async function find(known: Appointment) {
    const appointment = is(known.GuaHaoID, '', 0) ? await inQueue(known) : known
    if (!appointment || is(appointment.GuaHaoID, '', 0)) return appointment && { appointment }
    const { GuaHaoID, JiuZhenKH = '' } = appointment
    const asked = { GuaHaoID, JiuZhenKH }
    const rows = await postList<VisitDetailRow>('GetJiuZhenXXBYGUAHAOID', asked, { progress: 'modal' })
    return rows && { appointment, row: rows.at(0) }
  }

  return async (appointment: Appointment) => {
    const found = await savingWhileOpen(page, find(appointment))
    if (!found) M_alert('未能核对最新病历，就诊尚未完成，请重试')
    return found
  }
}
