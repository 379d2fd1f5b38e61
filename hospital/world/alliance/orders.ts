import type { RegistryPatient } from '../../../src/script/rows/registry'
import type { Loose } from '../../../src/script/loose'
import { addDays, atHour } from '../../dates'
import { communityIds, plainHospital, profileOf } from '../../institutions'
import { Random } from '../../random'
import type { Context } from '../../service'
import type { World } from '..'
import type { Staff } from '../staff'
import { clinicIdFor, hospitalsServing } from './communities'
import { personRow } from './patientRows'
import { registryOf } from './patients'

/** An exam or a bed that a doctor requests for a patient. */
export interface Order {
  /** The clinic or hospital whose doctor made the order. */
  home: string
  /** Name of the institution for which the doctor ordered. A hospital's doctor may order for a community. */
  applicant: string
  doctor: string
  /** The institution that receives the order. */
  hospital: string
  made: Date
  /** As entered in the form. */
  patient: Partial<RegistryPatient> & { LianXiRDH?: Loose }
  diagnosis: string
}

export function orderOf(
  { user, now }: Context,
  hospital: string,
  diagnosis: string,
  patient: Order['patient']
): Order {
  const home = clinicIdFor(user)
  return { home, applicant: profileOf(home).name, doctor: user.name, hospital, made: now, patient, diagnosis }
}

/** A hospital also sees the orders that it has received. */
export const isOwnOrder = ({ home, hospital }: Order, user: Staff) =>
  home === clinicIdFor(user) || (!user.community && hospital === user.hospital)

/** `ChaXunSJD` "0" means made this week, "1" made this month. */
export function isInPeriod({ made }: { made: Date }, ChaXunSJD: string | undefined, now: Date) {
  if (ChaXunSJD === '0') return made >= atHour(addDays(now, -((now.getDay() + 6) % 7)), 0)
  return ChaXunSJD !== '1' || made >= new Date(now.getFullYear(), now.getMonth())
}

/** Midnight of "yyyy-MM-dd"; undefined for any other text. */
export const dayOf = (text = '') => (/^\d{4}-\d\d-\d\d$/.test(text) ? new Date(`${text}T00:00`) : undefined)

const doctors: Record<string, string> = { '9101': '何小满', '9102': '陆文清', '9103': '宋青禾' }

/**
 * Orders of the communities in the last weeks, the oldest first: `count` from the first community, half as many from
 * each other one. The two oldest orders of each are for inpatients, who have a record.
 */
export function sampleOrders(world: World, name: string, count: number, firstPatient = 0): Order[] {
  const random = new Random(`orders ${name}`)
  const { began } = world.institution(plainHospital)
  const orders = communityIds.flatMap((home, position) => {
    const registry = registryOf(world, home)
    const hospitals = hospitalsServing(home)
    const ownCount = position ? count / 2 : count
    return Array.from({ length: ownCount }, (_, age): Order => {
      const patient = registry[age < ownCount - 2 ? age * 2 + firstPatient : 40 + ownCount - age]
      return {
        home,
        applicant: profileOf(home).name,
        doctor: doctors[home],
        hospital: age % 4 === 2 && age < ownCount - 2 ? random.pick(hospitals) : hospitals[0],
        made: addDays(began, -((age + random.between(0.3, 1)) ** 2 / ownCount ** 2) * 24),
        patient: { ...personRow(patient), LianXiRDH: patient.contactPhone },
        diagnosis: ''
      }
    })
  })
  return orders.sort((a, b) => a.made.getTime() - b.made.getTime())
}
