import type { BookedPatient } from '../../../src/script/rows/patientLists'
import { addDays, dayText } from '../../dates'
import { Random } from '../../random'
import type { WardDepartment } from '../departments'
import { illnessNamed } from '../illness'
import { admit, type Inpatient } from '../inpatient'
import type { Institution } from '../institution'
import { inventStory } from '../wards'
import { personFields } from './rows'

/** Patients leave on the day after the usual stay for their illness, unless their condition is serious. */
export function leavesTomorrow({ admitted, problems, condition }: Inpatient, now: Date) {
  const { stay = 7 } = illnessNamed(problems[0].illness)
  return !condition && dayText(addDays(admitted, stay)) === dayText(now)
}

export const expectedFields = (patient: Inpatient) => ({
  ...personFields(patient),
  RuYuanBQMC: patient.department.ward.name,
  RuYuanKSMC: patient.department.name,
  LianXiDH: patient.phone
})

/** Patients with a booked bed have illnesses that can wait. Tomorrow's patient has been notified. */
export function bookings(department: WardDepartment, institution: Institution): BookedPatient[] {
  const random = new Random(`bookings ${institution.id} ${department.id}`)
  return Array.from({ length: 8 }, () => inventStory(random, department))
    .filter(({ illness }) => !illnessNamed(illness).condition && !/急性|出血|异位/.test(illness))
    .map((story, index) => {
      const place = { institution, department, bed: '' }
      const patient = admit(`27${department.id.slice(3, 6)}0${index}`, story, place)
      return {
        ...expectedFields(patient),
        RuYuanSJ: dayText(addDays(institution.began, index + 1)),
        ZhuZhiYS: patient.doctor.name,
        RuYuanZD: story.illness,
        YuYueTS: random.whole(1, 9),
        ZhuangTai: index ? '等待床位' : '已通知'
      }
    })
}
