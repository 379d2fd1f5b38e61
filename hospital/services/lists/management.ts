import type {
  CriticalPatient,
  HandoverRow,
  LeavingPatient,
  LongStayPatient
} from '../../../src/script/rows/patientLists'
import { addDays, atHour, dayText, serverDate, timeText } from '../../dates'
import { Random } from '../../random'
import { defineActions } from '../../service'
import { hasWard } from '../../world/departments'
import type { Patient } from '../../world/patient'
import { bookedPatientsOf, wardAndPhoneFieldsOf, leavesTomorrow } from '../../world/lists/expected'
import { daysInHospital, isOnCampus, isWithin, personFieldsOf, recordFieldsOf } from '../../world/lists/rows'

export default defineActions({
  'API_BingRenYW.svc': {
    /** The parameter is just the number of a campus, or nothing. */
    GetDangRiZYBRList: (campusNumber, { institution, now }) =>
      institution.inpatients
        .filter(patient => isOnCampus(patient, campusNumber) && patient.admittedAt > addDays(now, -1))
        .map(patient => recordFieldsOf(patient, now))
  },

  'API_GongYongYW.svc': {
    GetChuYuanBRList: ({ KeShiIDs }, { institution, now }): LeavingPatient[] =>
      institution.inpatients
        .filter(patient => KeShiIDs.includes(patient.department.id) && leavesTomorrow(patient, now))
        .map(patient => ({
          ...wardAndPhoneFieldsOf(patient),
          ZhuYuanTS: daysInHospital(patient, now),
          YiShengZu: `${patient.doctor.name}组`,
          ChuYuanZD: patient.problems[0].illness
        })),

    GetYuYueBRList: ({ KeShiIDs }, context) =>
      context.institution.departments
        .filter(hasWard)
        .filter(({ id }) => KeShiIDs.includes(id))
        .flatMap(department => bookedPatientsOf(department, context.institution)),

    /** The parameter is the same as for `GetDangRiZYBRList`. */
    GetZaiYuan30TYSBRList: (campusNumber, { institution, now }): LongStayPatient[] =>
      institution.inpatients
        .filter(patient => isOnCampus(patient, campusNumber) && daysInHospital(patient, now) > 30)
        .map(patient => ({
          ...personFieldsOf(patient),
          KeShiMC: patient.department.name,
          RuYuanZD: patient.problems[0].illness,
          RuYuanRQ: timeText(patient.admittedAt).replaceAll('-', '/'),
          ZhuYuanTS: daysInHospital(patient, now),
          ZhuZhiYS: patient.doctor.name
        })),

    /** Gets its days as "yyyyMMdd". Only the row of a doctor's first patient has the doctor's name. */
    GetWeiZhongBRList({ KaiShiSJ, JieShuSJ, YuanQuMC }, { institution, now }): CriticalPatient[] {
      const dayDigits = (date: Date) => dayText(date).replaceAll('-', '')
      return institution.inpatients
        .filter(patient => patient.condition && isOnCampus(patient, YuanQuMC))
        .filter(({ admittedAt }) => dayDigits(admittedAt) <= JieShuSJ && dayDigits(now) >= KaiShiSJ)
        .sort((a, b) => a.doctor.staffNumber.localeCompare(b.doctor.staffNumber))
        .map((patient, index, sortedPatients) => ({
          ZhuZhiYS: sortedPatients[index - 1]?.doctor === patient.doctor ? '' : patient.doctor.name,
          BingQuMC: patient.department.ward.name,
          ZhuYuanHao: patient.recordNumber,
          ChuangHao: patient.bed,
          XingMing: patient.name,
          XieBie: patient.sex,
          RuYuanRQ: dayText(patient.admittedAt),
          TianShu: daysInHospital(patient, now),
          QiangJiuCS: patient.condition === '病危' ? new Random(`rescues ${patient.empi}`).integer(1, 3) : 0
        }))
    },

    GetWeiZhongBRJJBList: ({ KaiShiSJ, JieShuSJ, KeShiDM }, { institution, now }) =>
      institution.inpatients
        .filter(({ department, condition }) => condition && department.id === KeShiDM)
        .flatMap(patient => shiftChangesOf(patient, now).map(date => ({ patient, date })))
        .filter(({ date }) => isWithin(date, KaiShiSJ, JieShuSJ))
        .sort((a, b) => b.date.getTime() - a.date.getTime())
        .map(({ patient, date }) => toHandover(patient, date))
  }
})

const shiftChangesOf = (patient: Patient, now: Date) =>
  Array.from({ length: daysInHospital(patient, now) + 1 }, (_, day) => addDays(patient.admittedAt, day))
    .flatMap(day => [atHour(day, 8), atHour(day, 17, 30)])
    .filter(date => date > patient.admittedAt && date <= now)

/** The handover between two shifts. The resident is on duty at night. */
function toHandover(patient: Patient, date: Date): HandoverRow {
  const { doctor, resident, progressNotes, condition } = patient
  const [outgoingDoctor, incomingDoctor] = date.getHours() < 12 ? [resident, doctor] : [doctor, resident]
  return {
    ...personFieldsOf(patient),
    BingQuMC: patient.department.ward.name,
    JiaoJieRQ: serverDate(atHour(date, 0)),
    JiaoJieSJ: timeText(date).slice(11, 16),
    LaiYuan: date < addDays(patient.admittedAt, 1) ? '新入院' : condition,
    ZhenDuan: patient.problems.map(({ illness }) => illness).join('，'),
    BingQing: progressNotes.findLast(note => note.date <= date)?.text ?? '',
    JiaoBanYSXM: outgoingDoctor.name,
    JieBanYSXM: incomingDoctor.name
  }
}
