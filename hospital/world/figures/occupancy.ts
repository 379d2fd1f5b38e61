import { Random } from '../../random'
import type { WardDepartment } from '../departments'
import type { Institution } from '../institution'
import { bookedPatientsOf, leavesTomorrow } from '../lists/expected'

export const patientsIn = ({ inpatients }: Institution, department: WardDepartment) =>
  inpatients.filter(patient => patient.department === department)

/** The ward's own beds, then the extra beds and cots that are in use. */
export function bedsOf(institution: Institution, department: WardDepartment) {
  const takenBeds = patientsIn(institution, department).map(({ bed }) => bed)
  const ownBeds = Array.from({ length: department.ward.totalBedCount }, (_, index) =>
    String(index + 1).padStart(2, '0')
  )
  return [...new Set([...ownBeds, ...takenBeds])].map(bed => ({ bed, isTaken: takenBeds.includes(bed) }))
}

export function occupancyOf(institution: Institution, departments: WardDepartment[], now: Date) {
  const beds = departments.flatMap(department => bedsOf(institution, department))
  const patients = departments.flatMap(department => patientsIn(institution, department))
  const wardBedCount = departments.reduce((total, { ward }) => total + ward.totalBedCount, 0)
  return {
    bedCount: beds.length,
    ratedBedCount: wardBedCount,
    extraBedCount: beds.length - wardBedCount,
    occupiedBedCount: patients.length,
    freeBedCount: beds.length - patients.length,
    leavingCount: patients.filter(patient => leavesTomorrow(patient, now)).length,
    bookedCount: departments.flatMap(department => bookedPatientsOf(department, institution)).length,
    /** Patients examined before their admission. */
    preadmittedCount: departments.reduce(
      (total, { id }) => total + new Random(`preadmitted ${id}`).integer(0, 3),
      0
    )
  }
}

/** A row of totals with this name, then a row for each ward. */
export const withTotal = <Row>(
  name: string,
  wardDepartments: WardDepartment[],
  toRow: (name: string, rowDepartments: WardDepartment[], singleDepartment?: WardDepartment) => Row
) => [
  toRow(name, wardDepartments),
  ...wardDepartments.map(department => toRow(department.name, [department], department))
]
