import type {
  BookedPatient,
  CriticalPatient,
  Handover,
  LeavingPatient,
  LongStay
} from '../../../src/script/rows/patientLists'
import { addDays, atHour, dayText, serverDate, timeText } from '../../dates'
import { Random } from '../../random'
import { defineActions, type Context } from '../../service'
import { hasWard, type WardDepartment } from '../../world/departments'
import { illnessNamed } from '../../world/illness'
import { admit, type Inpatient } from '../../world/inpatient'
import { daysInHospital, isOnCampus, isWithin, personFields, recordFields } from '../../world/lists/rows'
import { inventStory } from '../../world/wards'

export default defineActions({
  'API_BingRenYW.svc': {
    /** Asked with the bare number of a campus, or with nothing. */
    GetDangRiZYBRList: (campus, { institution, now }) =>
      institution.inpatients
        .filter(patient => isOnCampus(patient, campus) && patient.admitted > addDays(now, -1))
        .map(patient => recordFields(patient, now))
  },

  'API_GongYongYW.svc': {
    /** Who has tomorrow been here for as long as the illness usually takes. */
    GetChuYuanBRList: ({ KeShiIDs }, { institution, now }): LeavingPatient[] =>
      institution.inpatients
        .filter(({ department, condition }) => KeShiIDs.includes(department.id) && !condition)
        .filter(({ admitted, problems }) => {
          const { stay = 7 } = illnessNamed(problems[0].illness)
          return dayText(addDays(admitted, stay)) === dayText(now)
        })
        .map(patient => ({
          ...expectedFields(patient),
          ZhuYuanTS: daysInHospital(patient, now),
          YiShengZu: `${patient.doctor.name}组`,
          ChuYuanZD: patient.problems[0].illness
        })),

    GetYuYueBRList: ({ KeShiIDs }, context) =>
      context.institution.departments
        .filter(hasWard)
        .filter(({ id }) => KeShiIDs.includes(id))
        .flatMap(department => bookings(department, context)),

    /** Asked like the admissions of the day. */
    GetZaiYuan30TYSBRList: (campus, { institution, now }): LongStay[] =>
      institution.inpatients
        .filter(patient => isOnCampus(patient, campus) && daysInHospital(patient, now) > 30)
        .map(patient => ({
          ...personFields(patient),
          KeShiMC: patient.department.name,
          RuYuanZD: patient.problems[0].illness,
          RuYuanRQ: timeText(patient.admitted).replaceAll('-', '/'),
          ZhuYuanTS: daysInHospital(patient, now),
          ZhuZhiYS: patient.doctor.name
        })),

    /** The days come as "yyyyMMdd". A doctor is named with the first of their patients only. */
    GetWeiZhongBRList({ KaiShiSJ, JieShuSJ, YuanQuMC }, { institution, now }): CriticalPatient[] {
      const digits = (date: Date) => dayText(date).replaceAll('-', '')
      return institution.inpatients
        .filter(patient => patient.condition && isOnCampus(patient, YuanQuMC))
        .filter(({ admitted }) => digits(admitted) <= JieShuSJ && digits(now) >= KaiShiSJ)
        .sort((a, b) => a.doctor.number.localeCompare(b.doctor.number))
        .map((patient, index, all) => ({
          ZhuZhiYS: all[index - 1]?.doctor === patient.doctor ? '' : patient.doctor.name,
          BingQuMC: patient.department.ward.name,
          ZhuYuanHao: patient.recordNumber,
          ChuangHao: patient.bed,
          XingMing: patient.name,
          XieBie: patient.sex,
          RuYuanRQ: dayText(patient.admitted),
          TianShu: daysInHospital(patient, now),
          QiangJiuCS: patient.condition === '病危' ? new Random(`rescues ${patient.empi}`).whole(1, 3) : 0
        }))
    },

    GetWeiZhongBRJJBList: ({ KaiShiSJ, JieShuSJ, KeShiDM }, { institution, now }) =>
      institution.inpatients
        .filter(({ department, condition }) => condition && department.id === KeShiDM)
        .flatMap(patient => shiftChanges(patient, now).map(date => ({ patient, date })))
        .filter(({ date }) => isWithin(date, KaiShiSJ, JieShuSJ))
        .sort((a, b) => b.date.getTime() - a.date.getTime())
        .map(({ patient, date }) => handover(patient, date))
  }
})

const expectedFields = (patient: Inpatient) => ({
  ...personFields(patient),
  RuYuanBQMC: patient.department.ward.name,
  RuYuanKSMC: patient.department.name,
  LianXiDH: patient.phone
})

/** Only what can wait is booked; who comes tomorrow has been told. */
function bookings(department: WardDepartment, { institution }: Context): BookedPatient[] {
  const random = new Random(`bookings ${institution.id} ${department.id}`)
  return Array.from({ length: 8 }, () => inventStory(random, department))
    .filter(({ illness }) => !illnessNamed(illness).condition && !/急性|出血|异位/.test(illness))
    .map((story, index) => {
      const patient = admit(`27${department.id.slice(3, 6)}0${index}`, story, {
        institution,
        department,
        bed: ''
      })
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

const shiftChanges = (patient: Inpatient, now: Date) =>
  Array.from({ length: daysInHospital(patient, now) + 1 }, (_, day) => addDays(patient.admitted, day))
    .flatMap(day => [atHour(day, 8), atHour(day, 17, 30)])
    .filter(date => date > patient.admitted && date <= now)

/** The resident has the night. */
function handover(patient: Inpatient, date: Date): Handover {
  const { doctor, resident, course, condition } = patient
  const [from, to] = date.getHours() < 12 ? [resident, doctor] : [doctor, resident]
  return {
    ...personFields(patient),
    BingQuMC: patient.department.ward.name,
    JiaoJieRQ: serverDate(atHour(date, 0)),
    JiaoJieSJ: timeText(date).slice(11, 16),
    LaiYuan: date < addDays(patient.admitted, 1) ? '新入院' : condition,
    ZhenDuan: patient.problems.map(({ illness }) => illness).join('，'),
    BingQing: course.findLast(note => note.date <= date)?.text ?? '',
    JiaoBanYSXM: from.name,
    JieBanYSXM: to.name
  }
}
