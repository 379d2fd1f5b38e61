import type { RegistrationRecord } from '../../../src/script/rows/booking'
import { addDays, dayText } from '../../dates'
import { profileOf } from '../../institutions'
import { oncePer } from '../../oncePer'
import { Random } from '../../random'
import type { World } from '..'
import { hospitalsServing } from './communities'
import { registryOf } from './patients'
import { clinicDepartments, clinicsOn, freePlaces, issueTicket } from './schedules'

/** The alliance's record of a booked clinic appointment. */
export interface Registration {
  patientId: string
  /** Clinics whose lists show the registration: the one that it was booked for, the doctor's and the patient's. */
  clinics: string[]
  made: Date
  row: RegistrationRecord
}

const stateOf = oncePer((_: World) => ({ all: [] as Registration[], withSamples: new Set<string>() }))

/** Sample registrations: for how many days from now, in which department, and whether cancelled. */
const samples: [days: number, department: string, isCancelled?: true][] = [
  [-40, '消化内科'],
  [-12, '骨科'],
  [-5, '神经内科', true],
  [-2, '呼吸与危重症医学科'],
  [2, '内分泌科'],
  [4, '心血管内科']
]

/** The registrations of a community clinic or hospital, the newest first. */
export function registrationsOf(world: World, clinic: string): Registration[] {
  const { all, withSamples } = stateOf(world)
  if (!withSamples.has(clinic)) addSamples(world, clinic)
  withSamples.add(clinic)
  return all
    .filter(({ clinics }) => clinics.includes(clinic))
    .reverse()
    .sort((a, b) => b.made.getTime() - a.made.getTime())
}

export const registrationWithId = (world: World, id: string) =>
  stateOf(world).all.find(({ row }) => row.YuYueGHID === id)

export function addRegistration(
  world: World,
  registration: Omit<Registration, 'row'>,
  row: Omit<RegistrationRecord, 'YuYueGHID'>
) {
  const { all } = stateOf(world)
  all.push({ ...registration, row: { YuYueGHID: String(61001 + all.length), ...row } })
}

function addSamples(world: World, clinic: string) {
  const patients = registryOf(world, clinic)
  if (!patients.length) return
  const hospital = world.institution(hospitalsServing(clinic)[0])
  const applicant = hospital.staff.find(({ community }) => community === clinic) ?? hospital.staff[2]
  const random = new Random(`registrations ${clinic}`)
  for (const [index, [days, name, isCancelled = false]] of samples.entries()) {
    const department = clinicDepartments(hospital).find(one => one.name === name)!
    const clinicDay = [days, days + 1]
      .flatMap(day => clinicsOn(hospital, department, dayText(addDays(hospital.began, day))))
      .find(one => freePlaces(hospital, one).length)!
    const { id, name: XingMing, identity, phone } = patients[index % 4]
    const made = addDays(hospital.began, Math.min(days - 2, 0))
    const place = random.pick(freePlaces(hospital, clinicDay))
    const ticket = issueTicket(hospital, { clinic: clinicDay, place, identity, name: XingMing, made })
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
        YuYueYS: clinicDay.doctor?.name ?? '普通',
        SheQuYS: applicant.name,
        ShenQingSQMC: profileOf(clinic).name,
        JiuZhenRQ: clinicDay.day,
        JiuZhenSJD: place.time,
        GuaHaoFei: clinicDay.fee + clinicDay.surcharge,
        GuaHaoXH: String(place.number),
        QuHaoMM: ticket.password
      }
    )
  }
}
