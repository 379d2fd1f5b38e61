import type { Hospital } from '../../hospital'
import { samplePush } from '../../samplePushes'
import { appointmentsOf, State } from './appointments'

export function writeAsPatient(hospital: Hospital, to: string, text?: string): number {
  const doctor = hospital.world.person(to)!
  const time = hospital.clock.now()
  const running = appointmentsOf(hospital.world.institution(doctor.hospital), doctor, time).find(
    ({ state, kind, patient }) => state === State.consulting && kind && patient.openId
  )
  if (!running) return 0
  const content = text || 'files/clinic/rash.svg'
  running.messages.push({ content, isPicture: !text, byDoctor: false, time, isUnread: true })
  return hospital.pushes.send(to, samplePush(hospital, to, '门诊聊天信息'))
}
