import { isSameAppointment, isVisitOf, visitIdOf } from '@/kit/clinic/appointment'
import { clinicSettings } from '@/kit/clinic/clinicSettings'
import { findRow } from '@/kit/list/findRow'
import { useService } from '@/script/api'
import { equals, firstId } from '@/script/serviceValue'
import { M_alert } from '@/script/messages'
import type { Appointment } from '@/script/rows/clinic'
import type { VisitDetailRow } from '@/script/rows/visit'
import { session } from '@/script/session'
import { trackSaveWhileOpen } from '@/shell/pendingInputs'
import { usePage } from '@/shell/page'

const isRegistered = ({ GuaHaoID }: Appointment) => !equals(GuaHaoID, '', 0)

/** The id of the visit that a record belongs to. Each section repeats it, but any of them may be missing. */
export function visitIdIn({
  yiShengJZS,
  yiShengJZO,
  yiShengJZP,
  yiShengJZAList,
  yiShengJZMList
}: VisitDetailRow) {
  const sections = [yiShengJZS, yiShengJZO, yiShengJZP, ...(yiShengJZAList || []), ...(yiShengJZMList || [])]
  return firstId(...sections.map(section => section?.JieZhenUID))
}

/** Loads an appointment's record. The list is empty if none has been written yet, and undefined after a failure. */
export function useVisitLookup() {
  const { postList } = useService()

  return async (appointment: Appointment): Promise<VisitDetailRow[] | undefined> => {
    const { GuaHaoID, JiuZhenKH } = appointment
    const JiuZhenID = visitIdOf(appointment)
    // Without number and id, nothing has been written yet, and the patient's card would lead to another visit.
    if (!isRegistered(appointment) && !JiuZhenID) return []
    const requestParams = {
      GuaHaoID: isRegistered(appointment) ? GuaHaoID : '',
      JiuZhenKH: JiuZhenKH ?? ''
    }
    const rows = await postList<VisitDetailRow>('GetJiuZhenXXBYGUAHAOID', requestParams, {
      progress: 'modal'
    })
    if (!rows || isRegistered(appointment)) return rows
    // Without a registration number, the hospital goes by the patient's card, which may lead to another visit.
    const ownRows = rows.filter(row => isVisitOf(appointment, visitIdIn(row)))
    return ownRows.length
      ? ownRows
      : postList<VisitDetailRow>('GetJiuZhenDJ', { JiuZhenID }, { progress: 'modal' })
  }
}

/** Loads an appointment's record, with the appointment as the queue has it if its registration number is missing. */
export function useVisitLoader() {
  const { postList } = useService()
  const lookUpVisit = useVisitLookup()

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

  return async (knownAppointment: Appointment) => {
    const appointment = isRegistered(knownAppointment)
      ? knownAppointment
      : await loadFromQueue(knownAppointment)
    const rows = appointment && (await lookUpVisit(appointment))
    return rows && { appointment, visitDetail: rows.at(0) }
  }
}

/** Loads the hospital's version of a visit before it is finished: it may have been edited at a computer. */
export function useHospitalVisit() {
  const page = usePage()
  const loadVisit = useVisitLoader()

  return async (appointment: Appointment) => {
    const loadedVisit = await trackSaveWhileOpen(page, loadVisit(appointment))
    if (!loadedVisit) M_alert('未能核对最新病历，就诊尚未完成，请重试')
    return loadedVisit
  }
}
