import { profileOf } from '../institutions'
import { oncePer } from '../oncePer'
import { checkUp } from './clinic/reports'
import { createDepartments, type Department } from './departments'
import type { Inpatient } from './inpatient'
import { dischargedOf } from './lists/discharged'
import { earlierStay } from './record/earlierStays'
import { createStaff, type Staff } from './staff'
import { createInpatients } from './wards'

const inpatientsOf = oncePer((institution: Institution): Inpatient[] => createInpatients(institution))

/** One hospital of the alliance, by its code: the same people and patients in every answer. */
export class Institution {
  readonly name: string
  readonly campuses: string[]
  readonly departments: Department[]
  readonly staff: Staff[]

  constructor(
    readonly id: string,
    /** When this world began. All sample dates are relative to this time. */
    readonly began: Date
  ) {
    const { name, campuses } = profileOf(id)
    this.name = name
    this.campuses = campuses
    this.departments = createDepartments(campuses.length)
    this.staff = createStaff(this)
  }

  /** Present inpatients, ward by ward. */
  get inpatients() {
    return inpatientsOf(this)
  }

  person(number: string) {
    return this.staff.find(person => person.number === number)
  }

  /** Finds a patient by the id of a stay, also of one that is over. */
  inpatient(id: string) {
    const hasId = (patient: Inpatient) => patient.id === id
    return (
      this.inpatients.find(hasId) ??
      earlierStay(id, this) ??
      dischargedOf(this).find(hasId) ??
      checkUp(id, this)
    )
  }
}
