import { pinyinInitials } from '../pinyin'
import { otherDepartments, wards } from './data/departments'

export interface Department {
  /** The first four digits are the field, such as surgery. */
  id: string
  name: string
  pinyin: string
  /** From 1. Hospitals with one campus have everything on the first. */
  campus: number
  kind: 'ward' | 'clinic' | 'laboratory' | 'office' | 'direction'
  ward?: Ward
}

interface Ward {
  id: string
  name: string
  beds: number
  /** How many of the beds are taken. */
  patients: number
}

export type WardDepartment = Department & { ward: Ward }

export const hasWard = (department: Department): department is WardDepartment => !!department.ward

export function createDepartments(campuses: number): Department[] {
  const withWards = wards.map(([id, name, ward, campus, beds, patients]) => ({
    ...department(id, name, campus, 'ward'),
    ward: { id: ward, name: `${ward}病区`, beds, patients }
  }))
  return [
    ...withWards,
    ...otherDepartments.map(([id, name, campus, kind]) => department(id, name, campus, kind))
  ]

  function department(id: string, name: string, campus: number, kind: Department['kind']): Department {
    return { id, name, pinyin: pinyinInitials(name), campus: Math.min(campus, campuses), kind }
  }
}
