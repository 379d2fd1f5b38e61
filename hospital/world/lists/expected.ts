import type { BookedPatient } from '../../../src/script/rows/patientLists'
import { addDays, dayText } from '../../dates'
import { Random } from '../../random'
import type { WardDepartment } from '../departments'
import { illnessNamed } from '../illness'
import { createPatient, type Patient } from '../patient'
import type { Institution } from '../institution'
import { inventCase } from '../wards'
import { personFieldsOf } from './rows'

/** Patients leave on the day after the usual stay for their illness, unless their condition is serious. */
export function leavesTomorrow({ admittedAt, problems, condition }: Patient, now: Date) {
  const { stayDays = 7 } = illnessNamed(problems[0].illness)
  return !condition && dayText(addDays(admittedAt, stayDays)) === dayText(now)
}

export const wardAndPhoneFieldsOf = (patient: Patient) => ({
  ...personFieldsOf(patient),
  RuYuanBQMC: patient.department.ward.name,
  RuYuanKSMC: patient.department.name,
  LianXiDH: patient.phone
})

/** Patients with a booked bed have illnesses that can wait. Tomorrow's patient has been notified. */
export function bookedPatientsOf(department: WardDepartment, institution: Institution): BookedPatient[] {
  const random = new Random(`bookings ${institution.id} ${department.id}`)
  return Array.from({ length: 8 }, () => inventCase(random, department))
    .filter(({ illness }) => !illnessNamed(illness).condition && !/急性|出血|异位/.test(illness))
    .map((patientCase, index) => {
      const placement = { institution, department, bed: '' }
      const patient = createPatient(`27${department.id.slice(3, 6)}0${index}`, patientCase, placement)
      return {
        ...wardAndPhoneFieldsOf(patient),
        RuYuanSJ: dayText(addDays(institution.worldStart, index + 1)),
        ZhuZhiYS: patient.doctor.name,
        RuYuanZD: patientCase.illness,
        YuYueTS: random.integer(1, 9),
        ZhuangTai: index ? '等待床位' : '已通知'
      }
    })
}
