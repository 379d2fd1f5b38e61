import { institutionProfileOf } from '../institutions'
import { memoize } from '../memoize'
import { findVisitAsStay } from './clinic/reports'
import { createDepartments, type Department } from './departments'
import type { Patient } from './patient'
import { dischargedPatientsOf } from './lists/discharged'
import { findEarlierStay } from './record/earlierStays'
import { createStaff, type Staff } from './staff'
import { createInpatients } from './wards'

const inpatientsOf = memoize((institution: Institution): Patient[] => createInpatients(institution))

/** A hospital or community clinic, by its code: the same people and patients in every answer. */
export class Institution {
  readonly name: string
  readonly campuses: string[]
  readonly departments: Department[]
  readonly staff: Staff[]

  constructor(
    readonly id: string,
    /** When this world began. All sample dates are relative to this time. */
    readonly worldStart: Date
  ) {
    const { name, campuses } = institutionProfileOf(id)
    this.name = name
    this.campuses = campuses
    this.departments = createDepartments(campuses.length)
    this.staff = createStaff(this)
  }

  /** Present inpatients, ward by ward. */
  get inpatients() {
    return inpatientsOf(this)
  }

  findPerson(staffNumber: string) {
    return this.staff.find(person => person.staffNumber === staffNumber)
  }

  /** Finds a patient by the id of a stay, also of one that is over, or an outpatient by the id in their reports. */
  findPatient(id: string) {
    const hasId = (patient: Patient) => patient.id === id
    return (
      this.inpatients.find(hasId) ??
      findEarlierStay(id, this) ??
      dischargedPatientsOf(this).find(hasId) ??
      findVisitAsStay(id, this)
    )
  }
}
