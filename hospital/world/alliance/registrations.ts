import type { RegistrationRecord } from '../../../src/script/rows/booking'
import { addDays, dayText } from '../../dates'
import { profileOf } from '../../institutions'
import { ofEach } from '../../ofEach'
import { Random } from '../../random'
import type { World } from '..'
import { hospitalsServing } from './communities'
import { registryOf } from './patients'
import { clinicDepartments, clinicsOn, freePlaces, issueTicket } from './schedules'

/** The alliance's record of a booked number. */
export interface Registration {
  patientId: string
  /** The community that it was booked for, and where the doctor who did it works. */
  clinics: string[]
  made: Date
  row: RegistrationRecord
}

const kept = ofEach((_: World) => ({ all: [] as Registration[], told: new Set<string>() }))

/** For how many days from now each was booked, in which department, and whether it was cancelled. */
const earlier: [days: number, department: string, isCancelled?: true][] = [
  [-40, '消化内科'],
  [-12, '骨科'],
  [-5, '神经内科', true],
  [-2, '呼吸与危重症医学科'],
  [2, '内分泌科'],
  [4, '心血管内科']
]

/** Those of a community clinic or hospital, the newest first. */
export function registrationsOf(world: World, clinic: string): Registration[] {
  const { all, told } = kept(world)
  if (!told.has(clinic)) tellEarlier(world, clinic)
  told.add(clinic)
  return all
    .filter(({ clinics }) => clinics.includes(clinic))
    .reverse()
    .sort((a, b) => b.made.getTime() - a.made.getTime())
}

export const registrationWithId = (world: World, id: string) =>
  kept(world).all.find(({ row }) => row.YuYueGHID === id)

export function addRegistration(
  world: World,
  registration: Omit<Registration, 'row'>,
  row: Omit<RegistrationRecord, 'YuYueGHID'>
) {
  const { all } = kept(world)
  all.push({ ...registration, row: { YuYueGHID: String(61001 + all.length), ...row } })
}

function tellEarlier(world: World, clinic: string) {
  const patients = registryOf(world, clinic)
  if (!patients.length) return
  const hospital = world.institution(hospitalsServing(clinic)[0])
  const applicant = hospital.staff.find(({ community }) => community === clinic) ?? hospital.staff[2]
  const random = new Random(`registrations ${clinic}`)
  for (const [index, [days, name, isCancelled = false]] of earlier.entries()) {
    const department = clinicDepartments(hospital).find(one => one.name === name)!
    const held = [days, days + 1]
      .flatMap(day => clinicsOn(hospital, department, dayText(addDays(hospital.began, day))))
      .find(one => freePlaces(hospital, one).length)!
    const { id, name: XingMing, identity, phone } = patients[index % 4]
    const made = addDays(hospital.began, Math.min(days - 2, 0))
    const place = random.pick(freePlaces(hospital, held))
    const ticket = issueTicket(hospital, { clinic: held, place, identity, name: XingMing, made })
    ticket.isReturned = isCancelled
    addRegistration(
      world,
      { patientId: id, clinics: [clinic], made },
      {
        YuYueYYID: hospital.id,
        YuYueZT: isCancelled ? '取消' : days < 0 ? '就诊' : '成功',
        XingMing,
        ShenFenZH: identity,
        ShouJiHao: phone,
        YuYueYY: hospital.name,
        YuYueKS: name,
        YuYueYS: held.doctor?.name ?? '普通',
        SheQuYS: applicant.name,
        ShenQingSQMC: profileOf(clinic).name,
        JiuZhenRQ: held.day,
        JiuZhenSJD: place.time,
        GuaHaoFei: held.fee + held.surcharge,
        GuaHaoXH: String(place.number),
        QuHaoMM: ticket.password
      }
    )
  }
}
