import { pinyinInitials } from '../pinyin'
import { otherDepartments, wardRows } from './data/departments'

export interface Department {
  /** The first four digits are the field, such as surgery. */
  id: string
  name: string
  pinyin: string
  /** From 1. Hospitals with one campus have everything on the first. */
  campusNumber: number
  kind: 'ward' | 'clinic' | 'technical' | 'office' | 'direction'
  ward?: Ward
}

interface Ward {
  id: string
  name: string
  totalBedCount: number
  /** How many of the beds are taken. */
  occupiedBedCount: number
}

export type WardDepartment = Department & { ward: Ward }

export const hasWard = (department: Department): department is WardDepartment => !!department.ward

export function createDepartments(campusCount: number): Department[] {
  const wardDepartments = wardRows.map(([id, name, wardId, campusNumber, bedCount, patientCount]) => ({
    ...createDepartment(id, name, campusNumber, 'ward'),
    ward: { id: wardId, name: `${wardId}病区`, totalBedCount: bedCount, occupiedBedCount: patientCount }
  }))
  return [
    ...wardDepartments,
    ...otherDepartments.map(([id, name, campusNumber, kind]) =>
      createDepartment(id, name, campusNumber, kind)
    )
  ]

  function createDepartment(
    id: string,
    name: string,
    campusNumber: number,
    kind: Department['kind']
  ): Department {
    return { id, name, pinyin: pinyinInitials(name), campusNumber: Math.min(campusNumber, campusCount), kind }
  }
}
