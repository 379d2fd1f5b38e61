import type { RegistrationRecord } from '../../../src/script/rows/booking'
import { addDays, dayText } from '../../dates'
import { institutionProfileOf } from '../../institutions'
import { memoize } from '../../memoize'
import { Random } from '../../random'
import type { World } from '..'
import { hospitalIdsServing } from './communities'
import { registryOf } from './patients'
import { clinicDepartmentsOf, clinicSessionsOn, findFreeSlots, issueTicket } from './schedules'

/** The alliance's record of a booked clinic appointment. */
export interface Registration {
  patientId: string
  /** Institutions whose lists show it: the one that it was booked for, the doctor's and the patient's. */
  institutionIds: string[]
  createdAt: Date
  row: RegistrationRecord
}

const registrationStoreOf = memoize((_: World) => ({
  registrations: [] as Registration[],
  institutionIdsWithSamples: new Set<string>()
}))

/** Sample registrations: for how many days from now, in which department, and whether cancelled. */
const sampleRegistrations: [days: number, department: string, isCancelled?: true][] = [
  [-40, '消化内科'],
  [-12, '骨科'],
  [-5, '神经内科', true],
  [-2, '呼吸与危重症医学科'],
  [2, '内分泌科'],
  [4, '心血管内科']
]

/** The registrations of a community clinic or hospital, the newest first. */
export function registrationsOf(world: World, institutionId: string): Registration[] {
  const { registrations, institutionIdsWithSamples: sampledIds } = registrationStoreOf(world)
  if (!sampledIds.has(institutionId)) addSampleRegistrations(world, institutionId)
  sampledIds.add(institutionId)
  return registrations
    .filter(({ institutionIds }) => institutionIds.includes(institutionId))
    .reverse()
    .sort((a, b) => b.createdAt.getTime() - a.createdAt.getTime())
}

export const findRegistration = (world: World, id: string) =>
  registrationStoreOf(world).registrations.find(({ row }) => row.YuYueGHID === id)

export function addRegistration(
  world: World,
  registration: Omit<Registration, 'row'>,
  row: Omit<RegistrationRecord, 'YuYueGHID'>
) {
  const { registrations } = registrationStoreOf(world)
  registrations.push({ ...registration, row: { YuYueGHID: String(61001 + registrations.length), ...row } })
}

function addSampleRegistrations(world: World, institutionId: string) {
  const patients = registryOf(world, institutionId)
  if (!patients.length) return
  const hospital = world.institution(hospitalIdsServing(institutionId)[0])
  const bookingDoctor =
    hospital.staff.find(({ communityId }) => communityId === institutionId) ?? hospital.staff[2]
  const random = new Random(`registrations ${institutionId}`)
  for (const [index, [daysFromNow, departmentName, isCancelled = false]] of sampleRegistrations.entries()) {
    const department = clinicDepartmentsOf(hospital).find(item => item.name === departmentName)!
    const clinicSession = [daysFromNow, daysFromNow + 1]
      .flatMap(offset =>
        clinicSessionsOn(hospital, department, dayText(addDays(hospital.worldStart, offset)))
      )
      .find(item => findFreeSlots(hospital, item).length)!
    const { id, name: XingMing, identity, phone } = patients[index % 4]
    const createdAt = addDays(hospital.worldStart, Math.min(daysFromNow - 2, 0))
    const slot = random.pick(findFreeSlots(hospital, clinicSession))
    const ticket = issueTicket(hospital, {
      session: clinicSession,
      slot,
      identity,
      name: XingMing,
      createdAt
    })
    ticket.isReturned = isCancelled
    addRegistration(
      world,
      { patientId: id, institutionIds: [institutionId], createdAt },
      {
        YuYueYYID: hospital.id,
        YuYueZT: isCancelled ? '取消' : daysFromNow < 0 ? '就诊' : '成功',
        XingMing,
        ShenFenZH: identity,
        ShouJiHao: phone,
        YuYueYY: hospital.name,
        YuYueKS: departmentName,
        YuYueYS: clinicSession.doctor?.name ?? '普通',
        SheQuYS: bookingDoctor.name,
        ShenQingSQMC: institutionProfileOf(institutionId).name,
        JiuZhenRQ: clinicSession.day,
        JiuZhenSJD: slot.timeRange,
        GuaHaoFei: clinicSession.fee + clinicSession.surcharge,
        GuaHaoXH: String(slot.queueNumber),
        QuHaoMM: ticket.password
      }
    )
  }
}
