import type { ListedPatient } from '../../../src/script/rows/registry'
import type { Loose } from '../../../src/script/loose'
import { addDays, atHour } from '../../dates'
import { communityIds, plainHospital, profileOf } from '../../institutions'
import { Random } from '../../random'
import type { Context } from '../../service'
import type { World } from '..'
import type { Staff } from '../staff'
import { clinicMeant, hospitalsServing } from './communities'
import { personRow } from './patientRows'
import { registryOf } from './patients'

/** What a doctor asks of another institution for a patient: an exam or a bed. */
export interface Order {
  /** The community clinic or hospital whose doctor has asked. */
  home: string
  /** Name of the institution that it was asked for. */
  applicant: string
  doctor: string
  /** The institution that is asked. */
  hospital: string
  made: Date
  /** As the form told it. */
  patient: Partial<ListedPatient> & { LianXiRDH?: Loose }
  diagnosis: string
}

export function orderOf(
  { user, now }: Context,
  hospital: string,
  diagnosis: string,
  patient: Order['patient']
): Order {
  const home = clinicMeant(user)
  return { home, applicant: profileOf(home).name, doctor: user.name, hospital, made: now, patient, diagnosis }
}

/** A hospital sees what is asked of it as well. */
export const isOwnOrder = ({ home, hospital }: Order, user: Staff) =>
  home === clinicMeant(user) || (!user.community && hospital === user.hospital)

/** "0": made this week, "1": this month. */
export function isInPeriod({ made }: { made: Date }, ChaXunSJD: string | undefined, now: Date) {
  if (ChaXunSJD === '0') return made >= atHour(addDays(now, -((now.getDay() + 6) % 7)), 0)
  return ChaXunSJD !== '1' || made >= new Date(now.getFullYear(), now.getMonth())
}

/** Midnight of "yyyy-MM-dd"; undefined for any other text. */
export const dayOf = (text = '') => (/^\d{4}-\d\d-\d\d$/.test(text) ? new Date(`${text}T00:00`) : undefined)

const doctors: Record<string, string> = { '9101': '何小满', '9102': '陆文清', '9103': '宋青禾' }

/**
 * What the communities have asked in the last weeks, the oldest first: `count` by the first, half as many by the
 * others. The oldest are for people whose record their hospital has.
 */
export function sampleOrders(world: World, name: string, count: number, firstPatient = 0): Order[] {
  const random = new Random(`orders ${name}`)
  const { began } = world.institution(plainHospital)
  const orders = communityIds.flatMap((home, position) => {
    const registry = registryOf(world, home)
    const hospitals = hospitalsServing(home)
    const own = position ? count / 2 : count
    return Array.from({ length: own }, (_, age): Order => {
      const patient = registry[age < own - 2 ? age * 2 + firstPatient : 40 + own - age]
      return {
        home,
        applicant: profileOf(home).name,
        doctor: doctors[home],
        hospital: age % 4 === 2 && age < own - 2 ? random.pick(hospitals) : hospitals[0],
        made: addDays(began, -((age + random.between(0.3, 1)) ** 2 / own ** 2) * 24),
        patient: { ...personRow(patient), LianXiRDH: patient.contactPhone },
        diagnosis: ''
      }
    })
  })
  return orders.sort((a, b) => a.made.getTime() - b.made.getTime())
}
