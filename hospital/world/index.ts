import { accounts } from '../accounts'
import type { Clock } from '../clock'
import { defaultHospitalId } from '../institutions'
import { Institution } from './institution'

/** All hospitals and their people. What one action changes, the others see. */
export class World {
  /** The time of the first request, so that a test can set the clock before it. */
  private worldStart?: Date
  private institutions = new Map<string, Institution>()

  constructor(private clock: Clock) {}

  /** The hospital or community clinic with that code, which the first call creates. */
  institution(id: string) {
    this.worldStart ??= this.clock.now()
    const institution = this.institutions.get(id) ?? new Institution(id, this.worldStart)
    this.institutions.set(id, institution)
    return institution
  }

  /** The person with an id such as "0020_1003". */
  findPerson(id: string) {
    const [hospitalId, staffNumber] = id.split('_')
    return this.institution(hospitalId).findPerson(staffNumber)
  }

  /**
   * The users of the app with this number, one for every hospital they work at. Sample accounts are always found,
   * others in hospitals that somebody has used.
   */
  usersWithPhone(phone: string) {
    const accountHospitalIds = accounts
      .filter(account => account.phone === phone)
      .map(({ hospitalId: id }) => id)
    const hospitalIds = new Set([...accountHospitalIds, defaultHospitalId, ...this.institutions.keys()])
    const staff = [...hospitalIds].flatMap(id => this.institution(id).staff)
    return staff.filter(person => person.phone === phone && person.userId)
  }
}
