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
import {
  ensureOwnPatient,
  ownPatientsOf,
  staysOfPerson,
  personVisitsOf
} from '../../world/alliance/ownPatients'
import { sortByPinyin, toPersonRow } from '../../world/alliance/patientRows'
import { hasSlotBegun, ticketsOf } from '../../world/alliance/schedules'
import { registrationRowsOf } from '../../world/orders/bookings'

const tagNames = ['高血压', '糖尿病', '冠心病', '精神病', '肿瘤', '其他']

export default defineActions({
  'API_YiDongZJ.svc': {
    GetHuanZheGZList: (_, { institution, user }) =>
      sortByPinyin(
        ownPatientsOf(institution, user).map((patient): FollowedPatientRow => ({
          ...toPersonRow(patient),
          ZhuYuanBZ: Number(patient.isInHospital),
          GuanZhu: Number(patient.isFollowed),
          BiaoQianList: patient.tagIds.map(id => ({ BiaoQianID: id, BiaoQianMC: tagNames[Number(id)] })),
          LianXiRSJHM: patient.contactPhone || null
        }))
      ),

    SaveHuanZhenSC({ BingRenID, ZuoFeiBZ }, { institution, user }) {
      const patient = ensureOwnPatient(institution, user, BingRenID) ?? refuse('未找到该患者')
      patient.isFollowed = ZuoFeiBZ === '0'
    },

    SaveHuanZhenBQ({ BingRenID, BiaoQianList }, { institution, user }) {
      const patient = ensureOwnPatient(institution, user, BingRenID) ?? refuse('未找到该患者')
      patient.tagIds = BiaoQianList.map((tag: PatientTag) => String(tag.BiaoQianID))
    },

    GetMenZhenJLList: ({ ShenFenZH }, { institution }): PatientVisit[] =>
      personVisitsOf(institution, ShenFenZH).map(visit => ({
        JiuZhenID: visit.id,
        JiuZhenKH: visit.cardNumber,
        JiuZhenSJ: timeText(visit.time),
        JiuZhenKS: visit.departmentName,
        ZhuZhenDuan: visit.diagnosis,
        MenJiZhenBZ: Number(visit.isEmergency),
        ZhuanJiaBZ: Number(visit.isByExpert)
      })),

    GetZhuYuanJLList: ({ ShenFenZH }, { institution }): PatientStay[] =>
      staysOfPerson(institution, ShenFenZH).map(
        ({ id, name, department, bed, problems, admittedAt, dischargedAt }) => ({
          BingRenZYID: id,
          BingRenXM: name,
          BingQuMC: department.ward.id,
          ChuangHao: bed,
          RuYuanZD: problems[0].illness,
          RuYuanRQ: timeText(admittedAt),
          ChuYuanBZ: dischargedAt ? 1 : 0
        })
      )
  },

  'API_MenZhenZZ.svc': {
    /** A patient's registrations, then earlier visits. Without a patient, what the doctor has booked for patients. */
    GetGuaHaoYYXX({ ZHENGJIANHM }, { institution, user, now }): PatientRegistration[] | RegistrationRow[] {
      if (ZHENGJIANHM === undefined) return registrationRowsOf(institution, user, now)
      const patient = ownPatientsOf(institution, user).find(({ identity }) => identity === ZHENGJIANHM)
      if (!patient) return []
      const personFields = {
        BINGRENXM: patient.name,
        BINGRENNL: parseInt(patient.age),
        BINGRENXB: patient.sex
      }
      const bookedRows = ticketsOf(institution)
        .filter(({ identity, isReturned }) => identity === ZHENGJIANHM && !isReturned)
        .map(({ session, slot, createdAt }) => ({
          ...personFields,
          KESHIMC: session.department.name,
          GUAHAOSJ: timeText(createdAt),
          JiuZhenZT: Number(hasSlotBegun(session.day, slot, now)),
          JIUZHENRQ: session.day,
          JIUZHENSJD: slot.timeRange
        }))
      const visitRows = personVisitsOf(institution, ZHENGJIANHM).map(({ departmentName, time }) => ({
        ...personFields,
        KESHIMC: departmentName,
        GUAHAOSJ: timeText(new Date(time.getTime() - 25 * 60_000)),
        JiuZhenZT: 1,
        JIUZHENRQ: dayText(time),
        JIUZHENSJD: time.getHours() < 12 ? '上午' : '下午'
      }))
      return [...bookedRows.reverse(), ...visitRows]
    }
  }
})
