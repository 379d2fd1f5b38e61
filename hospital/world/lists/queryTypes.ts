import type { Patient } from '../patient'
import type { Staff } from '../staff'

export interface WardQuery {
  ChaXunLX: number | string
  KeShiID?: string
  YuanQuMC?: string
}

/** Returns a test whether a patient belongs in a list of that query type, department and campus. */
export function patientFilterFor({ ChaXunLX, KeShiID, YuanQuMC }: WardQuery, user: Staff) {
  const filterByType: Record<string, (patient: Patient) => boolean> = {
    1: ({ department }) => department.id === KeShiID && user.visibleDepartments.includes(department),
    2: ({ department, doctor }) => department === user.department && doctor.group === user.group,
    3: ({ doctor, resident }) => doctor === user || resident === user,
    4: ({ department }) => department === user.department,
    5: ({ department }) => user.visibleDepartments.includes(department),
    10: ({ department }) => department === user.department,
    11: () => true
  }
  const isOfGroup = ({ department, doctor }: Patient) => `${department.id}-${doctor.group}` === ChaXunLX
  return (patient: Patient) =>
    (!YuanQuMC || patient.department.campusNumber === Number(YuanQuMC)) &&
    (filterByType[ChaXunLX] ?? isOfGroup)(patient)
}
