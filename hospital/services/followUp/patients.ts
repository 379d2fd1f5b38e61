import type {
  FollowedPatientRow,
  PatientRegistration,
  PatientStay,
  PatientTag,
  PatientVisit
} from '../../../src/script/rows/followUp'
import type { RegistrationRow } from '../../../src/script/rows/ordering'
import { dayText, timeText } from '../../dates'
import { defineActions, refuse } from '../../service'
import { ensureOwnPatient, ownPatientsOf, staysOfPerson, visitsOf } from '../../world/alliance/ownPatients'
import { byLetter, personRow } from '../../world/alliance/patientRows'
import { hasBegun, ticketsOf } from '../../world/alliance/schedules'
import { registrationRows } from '../../world/orders/bookings'

const tagNames = ['高血压', '糖尿病', '冠心病', '精神病', '肿瘤', '其他']

export default defineActions({
  'API_YiDongZJ.svc': {
    GetHuanZheGZList: (_, { institution, user }) =>
      byLetter(
        ownPatientsOf(institution, user).map((patient): FollowedPatientRow => ({
          ...personRow(patient),
          ZhuYuanBZ: Number(patient.isInHospital),
          GuanZhu: Number(patient.isFollowed),
          BiaoQianList: patient.tags.map(id => ({ BiaoQianID: id, BiaoQianMC: tagNames[Number(id)] })),
          LianXiRSJHM: patient.contactPhone || null
        }))
      ),

    SaveHuanZhenSC({ BingRenID, ZuoFeiBZ }, { institution, user }) {
      const patient = ensureOwnPatient(institution, user, BingRenID) ?? refuse('未找到该患者')
      patient.isFollowed = ZuoFeiBZ === '0'
    },

    SaveHuanZhenBQ({ BingRenID, BiaoQianList }, { institution, user }) {
      const patient = ensureOwnPatient(institution, user, BingRenID) ?? refuse('未找到该患者')
      patient.tags = BiaoQianList.map((tag: PatientTag) => String(tag.BiaoQianID))
    },

    GetMenZhenJLList: ({ ShenFenZH }, { institution }): PatientVisit[] =>
      visitsOf(institution, ShenFenZH).map(visit => ({
        JiuZhenID: visit.id,
        JiuZhenKH: visit.card,
        JiuZhenSJ: timeText(visit.time),
        JiuZhenKS: visit.department,
        ZhuZhenDuan: visit.diagnosis,
        MenJiZhenBZ: Number(visit.isEmergency),
        ZhuanJiaBZ: Number(visit.byExpert)
      })),

    GetZhuYuanJLList: ({ ShenFenZH }, { institution }): PatientStay[] =>
      staysOfPerson(institution, ShenFenZH).map(
        ({ id, name, department, bed, problems, admitted, discharged }) => ({
          BingRenZYID: id,
          BingRenXM: name,
          BingQuMC: department.ward.id,
          ChuangHao: bed,
          RuYuanZD: problems[0].illness,
          RuYuanRQ: timeText(admitted),
          ChuYuanBZ: discharged ? 1 : 0
        })
      )
  },

  'API_MenZhenZZ.svc': {
    /** A patient's registrations, then earlier visits. Without a patient, what the doctor has booked for patients. */
    GetGuaHaoYYXX({ ZHENGJIANHM }, { institution, user, now }): PatientRegistration[] | RegistrationRow[] {
      if (ZHENGJIANHM === undefined) return registrationRows(institution, user, now)
      const patient = ownPatientsOf(institution, user).find(({ identity }) => identity === ZHENGJIANHM)
      if (!patient) return []
      const person = { BINGRENXM: patient.name, BINGRENNL: parseInt(patient.age), BINGRENXB: patient.sex }
      const booked = ticketsOf(institution)
        .filter(({ identity, isReturned }) => identity === ZHENGJIANHM && !isReturned)
        .map(({ clinic, place, made }) => ({
          ...person,
          KESHIMC: clinic.department.name,
          GUAHAOSJ: timeText(made),
          JiuZhenZT: Number(hasBegun(clinic.day, place, now)),
          JIUZHENRQ: clinic.day,
          JIUZHENSJD: place.time
        }))
      const seen = visitsOf(institution, ZHENGJIANHM).map(({ department, time }) => ({
        ...person,
        KESHIMC: department,
        GUAHAOSJ: timeText(new Date(time.getTime() - 25 * 60_000)),
        JiuZhenZT: 1,
        JIUZHENRQ: dayText(time),
        JIUZHENSJD: time.getHours() < 12 ? '上午' : '下午'
      }))
      return [...booked.reverse(), ...seen]
    }
  }
})
