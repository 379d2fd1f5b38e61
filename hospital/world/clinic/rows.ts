import type { Appointment, OutpatientRow, PatientProfile, SelfReport } from '../../../src/script/rows/clinic'
import { dayText, minuteText, serverDate } from '../../dates'
import { Random } from '../../random'
import { unreadCountOf, type OnlineAppointment } from './appointments'
import type { Outpatient, InPersonVisit } from './outpatients'

type AddressOf = (path: string) => string

const emptySelfReport = {
  BingQingMS: '',
  TuPianDZ: '',
  TiZhong: null,
  HuXi: null,
  ShouSuoYa: null,
  ShuZhangYa: null,
  TiWen: null,
  XinLv: null,
  ZhiMaiYang: null,
  JiWangShi: '',
  HunYuShi: '',
  NanHai: '',
  NvHai: '',
  GuoMinShi: '',
  JiaZuShi: '',
  GeRenXG: ''
}

function selfReportOf({ id, sex, age, outpatientCase }: Outpatient, addressOf: AddressOf): SelfReport {
  const random = new Random(`self-report ${id}`)
  const sonCount = random.integer(0, 1)
  const familyFields = {
    HunYuShi: '已婚，已生育',
    NanHai: String(sonCount),
    NvHai: String(random.integer(1 - sonCount, 1))
  }
  return {
    ...emptySelfReport,
    TuPianDZ: (outpatientCase.pictureNames ?? []).map(name => addressOf(`files/clinic/${name}`)).join('||'),
    TiZhong: sex === '男' ? random.integer(62, 84) : random.integer(48, 68),
    JiWangShi: '无',
    GuoMinShi: '无',
    JiaZuShi: '无',
    ...(parseInt(age) < 30 ? { HunYuShi: '未婚' } : familyFields),
    ...outpatientCase.selfReport
  }
}

export function toAppointmentRow(appointment: OnlineAppointment, addressOf: AddressOf): Appointment {
  const { patient, doctor, department, visit, requestKind: kind } = appointment
  return {
    YuYueJLUID: appointment.id,
    JiuZhenID: visit?.id ?? '',
    JieZhenUID: visit?.id ?? '',
    JiuZhenUID: visit?.id ?? '',
    GuaHaoID: visit?.registrationId ?? '',
    FuZhenYJZID: (kind === 2 && patient.earlierVisit?.id) || '',
    DangQianZT: String(appointment.state),
    ZiXunFS: kind,
    YuYueSJ: serverDate(appointment.createdAt),
    YouXiaoSJ: serverDate(appointment.validUntil),
    WenZhenSJ: serverDate(visit?.startedAt ?? appointment.createdAt),
    YuYueKSID: department.id,
    YuYueKSMC: department.name,
    YuYueYSID: doctor.staffNumber,
    YuYueYSXM: doctor.name,
    YuYueLY: kind ? '1' : '0',
    BingRenID: patient.id,
    BingRenXM: patient.name,
    XingBie: patient.sex,
    NianLin: patient.age,
    BingRenSJH: patient.phone,
    ShenFenZH: patient.identity,
    JiuZhenKH: patient.cardNumber,
    BingRenLBID: patient.category.id,
    BingRenLB: patient.category.name,
    OpenID: kind ? patient.openId : '',
    XiaoXiWDS: String(unreadCountOf(appointment)),
    JinE: 15,
    ZongJE: 15,
    ZhuYuanBZ: '0',
    ...(kind ? selfReportOf(patient, addressOf) : emptySelfReport)
  }
}

export const toOutpatientRow = ({ patient, doctor, time, ...visit }: InPersonVisit): OutpatientRow => ({
  BingRenXM: patient.name,
  XingBie: patient.sex,
  NianLing: patient.age,
  YuYueSJ: minuteText(time),
  BeiZhu: visit.note,
  LianXiFS: patient.phone,
  JieZhenUID: visit.recordId,
  JiuZhenID: visit.visitId,
  JiuZhenKH: patient.cardNumber,
  JiuZhenRQ: dayText(time),
  JiuZhenKS: doctor.department.name
})

export const toPatientProfile = (patient: Outpatient): PatientProfile => ({
  BingRenID: patient.id,
  XingMing: patient.name,
  XingBie: patient.sex,
  LianXiFS: patient.phone,
  BingRenLBID: patient.category.id,
  BingRenLB: patient.category.name,
  JiuZhenKH: patient.cardNumber,
  ShenFenZH: patient.identity
})
