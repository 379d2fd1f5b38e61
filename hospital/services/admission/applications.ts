import type {
  AdmittingDepartmentRow,
  ApplicationDetail,
  ApplicationSummary,
  TransferPatient,
  WardRow
} from '../../../src/script/rows/admission'
import { serverDate } from '../../dates'
import { profileOf } from '../../institutions'
import { pinyinInitials } from '../../pinyin'
import { defineActions, refuse, type Context } from '../../service'
import { addApplication, admissions, admissionStatus, type Admission } from '../../world/admission/admissions'
import { dayOf, isInPeriod, isOwnOrder, orderOf } from '../../world/alliance/orders'
import { personOf } from '../../world/alliance/patients'
import { addContainer } from '../../world/containers'
import { hasWard } from '../../world/departments'
import type { Inpatient } from '../../world/inpatient'
import { linkApplication } from '../../world/referral/cases'

const stateCodes = { 已预约: '1', 已确认: '2', 已入院: '2', 已出院: '2', 已取消: '0', 已拒绝: '0' }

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
      const admission = saveApplication(params, context)
      if (!params.SheQuID) linkApplication(context.hospital.world, admission)
    },

    SaveHisRuYuanSQ(params, context) {
      const { JiZhenBZ, RiJianBF, VIPBF, QiangZhiZF } = params
      saveApplication(params, context).inHouse = { by: context.user, JiZhenBZ, RiJianBF, VIPBF, QiangZhiZF }
    },

    GetRuYuanSQLB: ({ ShenQingZT, ChaXunSJD }, { hospital, user, now }) =>
      admissions(hospital.world)
        .filter(one => !one.isReferral && isOwnOrder(one, user) && isInPeriod(one, ChaXunSJD, now))
        .filter(one => !ShenQingZT || stateCodes[admissionStatus(one, now)] === ShenQingZT)
        .map(one => summary(one, now)),

    GetRuYuanSQXQ({ RuYuanSQID }, { hospital, now }) {
      const admission = admissions(hospital.world).find(({ id }) => id === String(RuYuanSQID))
      if (!admission) return []
      admission.isSeen = true
      if (admission.course)
        admission.caseRecord ||= addContainer(hospital, { description: admission.course, pictures: [] })
      return [detail(admission, now)]
    },

    UpdateRuYuanSQZT({ RuYuanSQID }, { hospital, user, now }) {
      const admission = admissions(hospital.world).find(({ id }) => id === String(RuYuanSQID))
      if (!admission || !isOwnOrder(admission, user)) return refuse('未找到该申请')
      const status = admissionStatus(admission, now)
      if (status !== '已预约') refuse(`该申请${status}，不能取消`)
      admission.isCancelled = true
    },

    GetZhuanZhenBRLB: ({ SouSuoGJZ }, { institution }) =>
      institution.inpatients
        .filter(
          ({ name, recordNumber, bed }) => name.includes(SouSuoGJZ) || [recordNumber, bed].includes(SouSuoGJZ)
        )
        .map(transferRow)
  }
})

function saveApplication(params: Record<string, string>, context: Context) {
  const isReferral = params.LeiXing === '2'
  // In a referral by a hospital's doctor, `SheQuID` is the community that receives it, else the one that applies.
  const isToCommunity = isReferral && !context.user.community
  const order = orderOf(context, isToCommunity ? params.SheQuID : params.YiYuanID, params.LinChuangZD, {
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
  })
  return addApplication(context.hospital.world, {
    ...order,
    applicant: (!isToCommunity && params.ShenQingSQ) || order.applicant,
    isReferral,
    day: dayOf(params.YuYueZYSJ) ?? refuse('住院时间有误'),
    ward: params.RuYuanBQ ?? '',
    department: params.RuYuanKS ?? '',
    departmentId: params.RuYuanKSID ?? '',
    caseRecord: params.BingLiID ?? ''
  })
}

const stayOf = (admission: Admission, now: Date) =>
  ['已入院', '已出院'].includes(admissionStatus(admission, now)) ? admission.stayId : undefined

const summary = (admission: Admission, now: Date): ApplicationSummary => ({
  RuYuanSQID: admission.id,
  XingMing: admission.patient.XingMing,
  RuYuanKS: admission.department,
  RuYuanBQ: admission.ward,
  YuYueZYSJ: serverDate(admission.day),
  ShenQingZT: admissionStatus(admission, now),
  CaoZuoZT: admission.decision && !admission.isSeen ? 1 : 0,
  BingRenID: stayOf(admission, now) ?? null,
  BingAnHao: null,
  YuYueYY: profileOf(admission.hospital).name,
  TiaoZhuanLX: admission.stayId ? '1' : '0'
})

function detail(admission: Admission, now: Date): ApplicationDetail {
  const { patient } = admission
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
    ShenQingZT: admissionStatus(admission, now).replace('已拒绝', '拒绝'),
    YiYuanCZR: admission.decision?.by ?? null,
    JuJueYY: admission.decision?.remark ?? null,
    YuYueZYSJ: serverDate(admission.day),
    LinChuangZD: admission.diagnosis,
    BingLiID: admission.caseRecord || null,
    RuYuanBQ: admission.ward,
    RuYuanKS: admission.department,
    SheQuYS: admission.doctor,
    ShenQingSQM: admission.applicant,
    ShenQingSJ: serverDate(admission.made),
    BingRenID: stayOf(admission, now) ?? null,
    HospitalID: admission.hospital
  }
}

function transferRow(patient: Inpatient): TransferPatient {
  const { card, address, contact, relation, contactPhone } = personOf(patient)
  return {
    BingRenID: patient.id,
    XingMing: patient.name,
    XingBie: patient.sex,
    NianLing: patient.age,
    ShouJiHao: patient.phone,
    JiuZhenKH: card,
    ShenFenZH: patient.identity,
    JiaTingZZ: address,
    LianXiRen: contact,
    GuanXi: relation,
    LianXiRDH: contactPhone,
    LinChuangZD: patient.problems[0].illness,
    KeShi: patient.department.name,
    ChuangHao: patient.bed,
    BingAnHao: patient.recordNumber,
    RuYuanSJ: serverDate(patient.admitted),
    ChuYuanSJ: null
  }
}
