import { accounts } from '../accounts'
import type { Clock } from '../clock'
import { plainHospital } from '../institutions'
import { Institution } from './institution'

/** All hospitals and their people. What one action changes, the others see. */
export class World {
  /** The time of the first request, so that a test can set the clock before it. */
  private began?: Date
  private institutions = new Map<string, Institution>()

  constructor(private clock: Clock) {}

  /** The hospital or community clinic with that code, which the first call creates. */
  institution(id: string) {
    this.began ??= this.clock.now()
    const known = this.institutions.get(id) ?? new Institution(id, this.began)
    this.institutions.set(id, known)
    return known
  }

  /** The person with an id such as "0020_1003". */
  person(id: string) {
    const [hospital, number] = id.split('_')
    return this.institution(hospital).person(number)
  }

  /**
   * The users of the app with this number, one for every hospital they work at. Sample accounts are always found,
   * others in hospitals that somebody has used.
   */
  usersWithPhone(phone: string) {
    const homes = accounts.filter(account => account.phone === phone).map(({ hospital }) => hospital)
    const ids = new Set([...homes, plainHospital, ...this.institutions.keys()])
    const staff = [...ids].flatMap(id => this.institution(id).staff)
    return staff.filter(person => person.phone === phone && person.userId)
  }
}
