import type {
  AdmittingDepartmentRow,
  AdmissionApplication,
  AdmissionApplicationRow,
  ReferablePatient,
  WardRow
} from '../../../src/script/rows/admission'
import { serverDate } from '../../dates'
import { institutionProfileOf } from '../../institutions'
import { pinyinInitials } from '../../pinyin'
import { defineActions, refuse, type Context } from '../../service'
import {
  addBedApplication,
  bedApplicationsOf,
  bedApplicationStatusOf,
  type BedApplication
} from '../../world/admission/bedApplications'
import {
  parseOptionalDay,
  isInPeriod,
  isOrderVisibleTo,
  createAllianceOrder
} from '../../world/alliance/orders'
import { personOf } from '../../world/alliance/patients'
import { addAttachment } from '../../world/attachments'
import { hasWard } from '../../world/departments'
import type { Patient } from '../../world/patient'
import { linkApplication } from '../../world/referral/cases'

const stateCodeByStatus = { 已预约: '1', 已确认: '2', 已入院: '2', 已出院: '2', 已取消: '0', 已拒绝: '0' }

export default defineActions({
  'API_RuYuanSQ.svc': {
    GetShenQingBQLB: ({ JiGouDM }, { hospital }) =>
      hospital.world
        .institution(JiGouDM || refuse('请选择医院'))
        .departments.filter(hasWard)
        .map(({ ward }): WardRow => ({
          BingQuID: ward.id,
          BingQuMC: ward.name,
          PinYinMa: pinyinInitials(ward.name)
        })),

    /** All departments that admit patients, or those of one ward. */
    GetShenQingKSLB: ({ JiGouDM, BingQuID }, { hospital }) =>
      hospital.world
        .institution(JiGouDM || refuse('请选择医院'))
        .departments.filter(({ ward, name }) =>
          BingQuID ? ward?.id === BingQuID : ward || name === '全科医学科'
        )
        .map(({ id, name, pinyin, ward }): AdmittingDepartmentRow => ({
          KeShiID: id,
          KeShiMC: name,
          PinYinMa: pinyin,
          BingQuID: ward?.id ?? null,
          BingQuMC: ward?.name ?? null
        })),

    SaveRuYuanSQ(params, context) {
      const application = saveApplication(params, context)
      if (!params.SheQuID) linkApplication(context.hospital.world, application)
    },

    SaveHisRuYuanSQ(params, context) {
      const { JiZhenBZ, RiJianBF, VIPBF, QiangZhiZF } = params
      saveApplication(params, context).inHouseBooking = {
        bookedBy: context.user,
        JiZhenBZ,
        RiJianBF,
        VIPBF,
        QiangZhiZF
      }
    },

    GetRuYuanSQLB: ({ ShenQingZT, ChaXunSJD }, { hospital, user, now }) =>
      bedApplicationsOf(hospital.world)
        .filter(one => !one.isReferral && isOrderVisibleTo(one, user) && isInPeriod(one, ChaXunSJD, now))
        .filter(one => !ShenQingZT || stateCodeByStatus[bedApplicationStatusOf(one, now)] === ShenQingZT)
        .map(one => toSummary(one, now)),

    GetRuYuanSQXQ({ RuYuanSQID }, { hospital, now }) {
      const application = bedApplicationsOf(hospital.world).find(({ id }) => id === String(RuYuanSQID))
      if (!application) return []
      application.isSeen = true
      if (application.sampleCaseText)
        application.caseRecordId ||= addAttachment(hospital, {
          description: application.sampleCaseText,
          picturePaths: []
        })
      return [toDetail(application, now)]
    },

    UpdateRuYuanSQZT({ RuYuanSQID }, { hospital, user, now }) {
      const application = bedApplicationsOf(hospital.world).find(({ id }) => id === String(RuYuanSQID))
      if (!application || !isOrderVisibleTo(application, user)) return refuse('未找到该申请')
      const status = bedApplicationStatusOf(application, now)
      if (status !== '已预约') refuse(`该申请${status}，不能取消`)
      application.isCancelled = true
    },

    GetZhuanZhenBRLB: ({ SouSuoGJZ }, { institution }) =>
      institution.inpatients
        .filter(
          ({ name, recordNumber, bed }) => name.includes(SouSuoGJZ) || [recordNumber, bed].includes(SouSuoGJZ)
        )
        .map(toReferablePatient)
  }
})

function saveApplication(params: Record<string, string>, context: Context) {
  const isReferral = params.LeiXing === '2'
  // In a referral by a hospital's doctor, `SheQuID` is the community that receives it, else the one that applies.
  const isToCommunity = isReferral && !context.user.communityId
  const order = createAllianceOrder(
    context,
    isToCommunity ? params.SheQuID : params.YiYuanID,
    params.LinChuangZD,
    {
      HuanZheID: params.HuanZheID,
      XingMing: params.XingMing,
      XingBie: params.XingBie,
      NianLing: params.NianLing,
      ShouJiHao: params.ShouJiHao,
      ShenFenZH: params.ShenFenZH,
      JiuZhenKH: params.JiuZhenKH,
      LianXiRen: params.LianXiRen,
      GuanXi: params.GuanXi,
      JiaTingDZ: params.JiaTingZZ,
      LianXiRDH: params.LianXiDH
    }
  )
  return addBedApplication(context.hospital.world, {
    ...order,
    applyingInstitutionName: (!isToCommunity && params.ShenQingSQ) || order.applyingInstitutionName,
    isReferral,
    day: parseOptionalDay(params.YuYueZYSJ) ?? refuse('住院时间有误'),
    wardName: params.RuYuanBQ ?? '',
    departmentName: params.RuYuanKS ?? '',
    departmentId: params.RuYuanKSID ?? '',
    caseRecordId: params.BingLiID ?? ''
  })
}

const stayIdOf = (application: BedApplication, now: Date) =>
  ['已入院', '已出院'].includes(bedApplicationStatusOf(application, now)) ? application.stayId : undefined

const toSummary = (application: BedApplication, now: Date): AdmissionApplicationRow => ({
  RuYuanSQID: application.id,
  XingMing: application.patient.XingMing,
  RuYuanKS: application.departmentName,
  RuYuanBQ: application.wardName,
  YuYueZYSJ: serverDate(application.day),
  ShenQingZT: bedApplicationStatusOf(application, now),
  CaoZuoZT: application.decision && !application.isSeen ? 1 : 0,
  BingRenID: stayIdOf(application, now) ?? null,
  BingAnHao: null,
  YuYueYY: institutionProfileOf(application.receiverId).name,
  TiaoZhuanLX: application.stayId ? '1' : '0'
})

function toDetail(application: BedApplication, now: Date): AdmissionApplication {
  const { patient } = application
  return {
    XingMing: patient.XingMing,
    XingBie: patient.XingBie,
    NianLing: patient.NianLing,
    ShouJiHao: patient.ShouJiHao,
    ShenFenZH: patient.ShenFenZH,
    JiuZhenKH: patient.JiuZhenKH,
    LianXiRen: patient.LianXiRen,
    GuanXi: patient.GuanXi,
    JiaTingDZ: patient.JiaTingDZ,
    LianXiDH: patient.LianXiRDH,
    ShenQingZT: bedApplicationStatusOf(application, now).replace('已拒绝', '拒绝'),
    YiYuanCZR: application.decision?.decidedBy ?? null,
    JuJueYY: application.decision?.remark ?? null,
    YuYueZYSJ: serverDate(application.day),
    LinChuangZD: application.diagnosis,
    BingLiID: application.caseRecordId || null,
    RuYuanBQ: application.wardName,
    RuYuanKS: application.departmentName,
    SheQuYS: application.doctorName,
    ShenQingSQM: application.applyingInstitutionName,
    ShenQingSJ: serverDate(application.createdAt),
    BingRenID: stayIdOf(application, now) ?? null,
    HospitalID: application.receiverId
  }
}

function toReferablePatient(patient: Patient): ReferablePatient {
  const { cardNumber, address, contactName, relation, contactPhone } = personOf(patient)
  return {
    BingRenID: patient.id,
    XingMing: patient.name,
    XingBie: patient.sex,
    NianLing: patient.age,
    ShouJiHao: patient.phone,
    JiuZhenKH: cardNumber,
    ShenFenZH: patient.identity,
    JiaTingZZ: address,
    LianXiRen: contactName,
    GuanXi: relation,
    LianXiRDH: contactPhone,
    LinChuangZD: patient.problems[0].illness,
    KeShi: patient.department.name,
    ChuangHao: patient.bed,
    BingAnHao: patient.recordNumber,
    RuYuanSJ: serverDate(patient.admittedAt),
    ChuYuanSJ: null
  }
}
