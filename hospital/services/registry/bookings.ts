import type { BookingHistoryRow } from '../../../src/script/rows/registry'
import { dayText } from '../../dates'
import { institutionProfileOf } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { bedApplicationsOf, bedApplicationStatusOf } from '../../world/admission/bedApplications'
import { institutionIdFor } from '../../world/alliance/communities'
import { isInPeriod, type AllianceOrder } from '../../world/alliance/orders'
import { findRegisteredPatient } from '../../world/alliance/patients'
import { addRegistration, registrationsOf, findRegistration } from '../../world/alliance/registrations'
import { examBookingsOf, examStatusOf } from '../../world/examBooking/bookings'

const stateNames: Record<string, string> = { '0': '取消', '1': '成功', '2': '就诊' }

export default defineActions({
  'API_MenZhenZZ.svc': {
    SaveMenZhenZZ(params, { hospital: { world }, user, now }) {
      const { HuanZheID, SheQuID, XingMing, ShenFenZH, ShouJiHao, YuYueYY, YuYueKS, YuYueYS } = params
      const { JiuZhenRQ, JiuZhenSJD, GuaHaoFei, GuaHaoXH, QuHaoMM } = params
      const patient = findRegisteredPatient(world, HuanZheID) ?? refuse('未找到该患者')
      const institutionIds = [
        SheQuID || refuse('所在社区不能为空'),
        institutionIdFor(user),
        patient.institutionId
      ]
      addRegistration(
        world,
        { patientId: patient.id, institutionIds, createdAt: now },
        {
          YuYueYYID: params.YiYuanID,
          YuYueZT: '成功',
          SheQuYS: user.name,
          ShenQingSQMC: params.YuYueSQ,
          XingMing,
          ShenFenZH,
          ShouJiHao,
          YuYueYY,
          YuYueKS,
          YuYueYS,
          JiuZhenRQ,
          JiuZhenSJD,
          GuaHaoFei,
          GuaHaoXH,
          QuHaoMM
        }
      )
    },

    GetMenZhenZZLB: ({ SheQuID, YuYueZT, ChaXunSJD }, { hospital, user, now }) =>
      registrationsOf(hospital.world, institutionIdFor(user, SheQuID))
        .filter(
          one => isInPeriod(one, ChaXunSJD, now) && (!YuYueZT || one.row.YuYueZT === stateNames[YuYueZT])
        )
        .map(({ row }) => row),

    GetMenZhenZZXQ({ YuYueGHID }, { hospital }) {
      const registration = findRegistration(hospital.world, String(YuYueGHID))
      return registration ? [registration.row] : []
    },

    UpdateMenZhenZZZT({ YuYueGHID, YuYueZT }, { hospital }) {
      const { row } = findRegistration(hospital.world, String(YuYueGHID)) ?? refuse('未找到该预约')
      row.YuYueZT = stateNames[YuYueZT] ?? refuse('预约状态有误')
    }
  },

  'API_YiLianTGY.svc': {
    GetBingRenYYXX: ({ BingRenID }, context) => [
      { BingRenYYXXList: createBookingHistory(BingRenID, context) }
    ]
  }
})

/** All that has been booked for a patient, the newest first. */
function createBookingHistory(
  requestedPatientId: string,
  { hospital: { world }, now }: Context
): BookingHistoryRow[] {
  const isForPatient = ({ patient }: AllianceOrder) => patient.HuanZheID === requestedPatientId
  const hospitalFieldsOf = ({ createdAt, receiverId }: AllianceOrder) => ({
    createdAt,
    YiYuanID: receiverId,
    YuYueYY: institutionProfileOf(receiverId).name
  })

  const registrationRows = registrationsOf(
    world,
    findRegisteredPatient(world, requestedPatientId)?.institutionId ?? ''
  )
    .filter(({ patientId }) => patientId === requestedPatientId)
    .map(({ createdAt, row }) => ({
      createdAt,
      YiYuanID: row.YuYueYYID,
      YuYueYY: row.YuYueYY,
      ID: row.YuYueGHID,
      LiShiJLLX: '挂号',
      XiangMuMC: `${row.YuYueKS} ${row.YuYueYS}`,
      ZhuangTai: row.YuYueZT,
      ShiJian: `${row.JiuZhenRQ} ${row.JiuZhenSJD}`,
      TiaoZhuanLX: '0'
    }))
  const examRows = examBookingsOf(world)
    .filter(isForPatient)
    .map(exam => ({
      ...hospitalFieldsOf(exam),
      ID: exam.id,
      LiShiJLLX: '检查',
      XiangMuMC: exam.examNames,
      ZhuangTai: examStatusOf(exam, now),
      ShiJian: exam.day ? `${exam.day} ${exam.time}` : null,
      TiaoZhuanLX: '1'
    }))
  const applicationRows = bedApplicationsOf(world)
    .filter(application => isForPatient(application) && !application.isReferral)
    .map(application => ({
      ...hospitalFieldsOf(application),
      ID: application.id,
      LiShiJLLX: '住院',
      XiangMuMC: application.departmentName || '住院申请',
      ZhuangTai: bedApplicationStatusOf(application, now),
      ShiJian: dayText(application.day),
      TiaoZhuanLX: application.stayId ? '1' : '0'
    }))
  return [...registrationRows, ...examRows, ...applicationRows]
    .sort((a, b) => b.createdAt.getTime() - a.createdAt.getTime())
    .map(({ createdAt: _, ...row }) => row)
}
