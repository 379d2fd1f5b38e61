import { isSameAppointment } from '@/kit/clinic/appointment'
import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { findRow } from '@/kit/list/findRow'
import { useService } from '@/script/api'
import { equals } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import type { VisitDetailRow } from '@/script/rows/visit'
import { session } from '@/script/session'
import { trackSaveWhileOpen } from '@/shell/pendingInputs'
import { usePage } from '@/shell/page'

/** Loads the hospital's version of a visit before it is finished: it may have been edited at a computer. */
export function useHospitalVisit() {
  const page = usePage()
  const { postList } = useService()

  /** If an appointment was accepted elsewhere, only the queue knows its registration number. */
  async function loadFromQueue(appointment: Appointment) {
    const requestParams = { YuYueKSID: clinicSettings().KeShiID ?? '', YuYueYSID: session('ZhiGongID') }
    const queueRow = await findRow(
      DangQianYe =>
        postList<Appointment>('GetYuYueJL', { ...requestParams, DangQianYe }, { progress: 'modal' }),
      row => isSameAppointment(row, appointment),
      1
    )
    return queueRow === null ? appointment : queueRow
  }

  async function loadVisit(knownAppointment: Appointment) {
    const appointment = equals(knownAppointment.GuaHaoID, '', 0)
      ? await loadFromQueue(knownAppointment)
      : knownAppointment
    if (!appointment || equals(appointment.GuaHaoID, '', 0)) return appointment && { appointment }
    const { GuaHaoID, JiuZhenKH = '' } = appointment
    const requestParams = { GuaHaoID, JiuZhenKH }
    const rows = await postList<VisitDetailRow>('GetJiuZhenXXBYGUAHAOID', requestParams, {
      progress: 'modal'
    })
    return rows && { appointment, visitDetail: rows.at(0) }
  }

  return async (appointment: Appointment) => {
    const loadedVisit = await trackSaveWhileOpen(page, loadVisit(appointment))
    if (!loadedVisit) M_alert('未能核对最新病历，就诊尚未完成，请重试')
    return loadedVisit
  }
}
