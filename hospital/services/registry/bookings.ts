import type { HistoryRow } from '../../../src/script/rows/registry'
import { dayText } from '../../dates'
import { profileOf } from '../../institutions'
import { defineActions, refuse, type Context } from '../../service'
import { admissions, admissionStatus } from '../../world/admission/admissions'
import { clinicIdFor } from '../../world/alliance/communities'
import { isInPeriod, type Order } from '../../world/alliance/orders'
import { registryPatient } from '../../world/alliance/patients'
import { addRegistration, registrationsOf, registrationWithId } from '../../world/alliance/registrations'
import { examBookings, examStatus } from '../../world/examBooking/bookings'

const states: Record<string, string> = { '0': '取消', '1': '成功', '2': '就诊' }

export default defineActions({
  'API_MenZhenZZ.svc': {
    SaveMenZhenZZ(params, { hospital: { world }, user, now }) {
      const { HuanZheID, SheQuID, XingMing, ShenFenZH, ShouJiHao, YuYueYY, YuYueKS, YuYueYS } = params
      const { JiuZhenRQ, JiuZhenSJD, GuaHaoFei, GuaHaoXH, QuHaoMM } = params
      const patient = registryPatient(world, HuanZheID) ?? refuse('未找到该患者')
      const clinics = [SheQuID || refuse('所在社区不能为空'), clinicIdFor(user), patient.clinic]
      addRegistration(
        world,
        { patientId: patient.id, clinics, made: now },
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
      registrationsOf(hospital.world, clinicIdFor(user, SheQuID))
        .filter(one => isInPeriod(one, ChaXunSJD, now) && (!YuYueZT || one.row.YuYueZT === states[YuYueZT]))
        .map(({ row }) => row),

    GetMenZhenZZXQ({ YuYueGHID }, { hospital }) {
      const registration = registrationWithId(hospital.world, String(YuYueGHID))
      return registration ? [registration.row] : []
    },

    UpdateMenZhenZZZT({ YuYueGHID, YuYueZT }, { hospital }) {
      const { row } = registrationWithId(hospital.world, String(YuYueGHID)) ?? refuse('未找到该预约')
      row.YuYueZT = states[YuYueZT] ?? refuse('预约状态有误')
    }
  },

  'API_YiLianTGY.svc': {
    GetBingRenYYXX: ({ BingRenID }, context) => [{ BingRenYYXXList: history(BingRenID, context) }]
  }
})

/** All that has been booked for a patient, the newest first. */
function history(id: string, { hospital: { world }, now }: Context): HistoryRow[] {
  const isTheirs = ({ patient }: Order) => patient.HuanZheID === id
  const at = ({ made, hospital }: Order) => ({ made, YiYuanID: hospital, YuYueYY: profileOf(hospital).name })

  const numbers = registrationsOf(world, registryPatient(world, id)?.clinic ?? '')
    .filter(({ patientId }) => patientId === id)
    .map(({ made, row }) => ({
      made,
      YiYuanID: row.YuYueYYID,
      YuYueYY: row.YuYueYY,
      ID: row.YuYueGHID,
      LiShiJLLX: '挂号',
      XiangMuMC: `${row.YuYueKS} ${row.YuYueYS}`,
      ZhuangTai: row.YuYueZT,
      ShiJian: `${row.JiuZhenRQ} ${row.JiuZhenSJD}`,
      TiaoZhuanLX: '0'
    }))
  const exams = examBookings(world)
    .filter(isTheirs)
    .map(exam => ({
      ...at(exam),
      ID: exam.id,
      LiShiJLLX: '检查',
      XiangMuMC: exam.name,
      ZhuangTai: examStatus(exam, now),
      ShiJian: exam.day ? `${exam.day} ${exam.time}` : null,
      TiaoZhuanLX: '1'
    }))
  const stays = admissions(world)
    .filter(admission => isTheirs(admission) && !admission.isReferral)
    .map(admission => ({
      ...at(admission),
      ID: admission.id,
      LiShiJLLX: '住院',
      XiangMuMC: admission.department || '住院申请',
      ZhuangTai: admissionStatus(admission, now),
      ShiJian: dayText(admission.day),
      TiaoZhuanLX: admission.stayId ? '1' : '0'
    }))
  return [...numbers, ...exams, ...stays]
    .sort((a, b) => b.made.getTime() - a.made.getTime())
    .map(({ made: _, ...row }) => row)
}
