import type { Hospital } from '../../hospital'
import { createSamplePush } from '../../samplePushes'
import { appointmentsOf, AppointmentState } from './appointments'

export function writeAsPatient(hospital: Hospital, doctorId: string, text?: string): number {
  const doctor = hospital.world.findPerson(doctorId)!
  const now = hospital.clock.now()
  const ongoingAppointment = appointmentsOf(hospital.world.institution(doctor.hospitalId), doctor, now).find(
    ({ state, requestKind: kind, patient }) => state === AppointmentState.consulting && kind && patient.openId
  )
  if (!ongoingAppointment) return 0
  const content = text || 'files/clinic/rash.svg'
  ongoingAppointment.messages.push({
    content,
    isPicture: !text,
    isFromDoctor: false,
    time: now,
    isUnread: true
  })
  return hospital.pushes.send(doctorId, createSamplePush(hospital, doctorId, '门诊聊天信息'))
}
