import { Random } from '../../random'
import type { WardDepartment } from '../departments'
import type { Institution } from '../institution'
import { bookings, leavesTomorrow } from '../lists/expected'

export const patientsIn = ({ inpatients }: Institution, department: WardDepartment) =>
  inpatients.filter(patient => patient.department === department)

/** The ward's own beds, then the extra beds and cots that are in use. */
export function bedsOf(institution: Institution, department: WardDepartment) {
  const taken = patientsIn(institution, department).map(({ bed }) => bed)
  const own = Array.from({ length: department.ward.beds }, (_, index) => String(index + 1).padStart(2, '0'))
  return [...new Set([...own, ...taken])].map(bed => ({ bed, isTaken: taken.includes(bed) }))
}

export function occupancy(institution: Institution, departments: WardDepartment[], now: Date) {
  const beds = departments.flatMap(department => bedsOf(institution, department))
  const patients = departments.flatMap(department => patientsIn(institution, department))
  const rated = departments.reduce((all, { ward }) => all + ward.beds, 0)
  return {
    beds: beds.length,
    rated,
    extra: beds.length - rated,
    taken: patients.length,
    free: beds.length - patients.length,
    leaving: patients.filter(patient => leavesTomorrow(patient, now)).length,
    booked: departments.flatMap(department => bookings(department, institution)).length,
    /** Patients examined before their admission. */
    preadmitted: departments.reduce((all, { id }) => all + new Random(`preadmitted ${id}`).whole(0, 3), 0)
  }
}

/** A row of totals with this name, then a row for each ward. */
export const withTotal = <Row>(
  name: string,
  wards: WardDepartment[],
  row: (name: string, some: WardDepartment[], own?: WardDepartment) => Row
) => [row(name, wards), ...wards.map(one => row(one.name, [one], one))]
