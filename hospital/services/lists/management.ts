import type {
  CriticalPatient,
  Handover,
  LeavingPatient,
  LongStay
} from '../../../src/script/rows/patientLists'
import { addDays, atHour, dayText, serverDate, timeText } from '../../dates'
import { Random } from '../../random'
import { defineActions } from '../../service'
import { hasWard } from '../../world/departments'
import type { Inpatient } from '../../world/inpatient'
import { bookings, expectedFields, leavesTomorrow } from '../../world/lists/expected'
import { daysInHospital, isOnCampus, isWithin, personFields, recordFields } from '../../world/lists/rows'

export default defineActions({
  'API_BingRenYW.svc': {
    /** The parameter is just the number of a campus, or nothing. */
    GetDangRiZYBRList: (campus, { institution, now }) =>
      institution.inpatients
        .filter(patient => isOnCampus(patient, campus) && patient.admitted > addDays(now, -1))
        .map(patient => recordFields(patient, now))
  },

  'API_GongYongYW.svc': {
    GetChuYuanBRList: ({ KeShiIDs }, { institution, now }): LeavingPatient[] =>
      institution.inpatients
        .filter(patient => KeShiIDs.includes(patient.department.id) && leavesTomorrow(patient, now))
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
        .flatMap(department => bookings(department, context.institution)),

    /** The parameter is the same as for `GetDangRiZYBRList`. */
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

    /** Gets its days as "yyyyMMdd". Only the row of a doctor's first patient has the doctor's name. */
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

const shiftChanges = (patient: Inpatient, now: Date) =>
  Array.from({ length: daysInHospital(patient, now) + 1 }, (_, day) => addDays(patient.admitted, day))
    .flatMap(day => [atHour(day, 8), atHour(day, 17, 30)])
    .filter(date => date > patient.admitted && date <= now)

/** The handover between two shifts. The resident is on duty at night. */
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
