import type { Appointment, OutpatientRow, PatientFile, SelfReport } from '../../../src/script/rows/clinic'
import { dayText, minuteText, serverDate } from '../../dates'
import { Random } from '../../random'
import { unreadOf, type OnlineAppointment } from './appointments'
import type { Outpatient, Registration } from './outpatients'

type Address = (path: string) => string

const emptyReport = {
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

function selfReport({ id, sex, age, complaint }: Outpatient, address: Address): SelfReport {
  const random = new Random(`self-report ${id}`)
  const sons = random.whole(0, 1)
  const family = { HunYuShi: '已婚，已生育', NanHai: String(sons), NvHai: String(random.whole(1 - sons, 1)) }
  return {
    ...emptyReport,
    TuPianDZ: (complaint.pictures ?? []).map(name => address(`files/clinic/${name}`)).join('||'),
    TiZhong: sex === '男' ? random.whole(62, 84) : random.whole(48, 68),
    JiWangShi: '无',
    GuoMinShi: '无',
    JiaZuShi: '无',
    ...(parseInt(age) < 30 ? { HunYuShi: '未婚' } : family),
    ...complaint.report
  }
}

export function appointmentRow(appointment: OnlineAppointment, address: Address): Appointment {
  const { patient, doctor, department, visit, kind } = appointment
  return {
    YuYueJLUID: appointment.id,
    JiuZhenID: visit?.id ?? '',
    JieZhenUID: visit?.id ?? '',
    JiuZhenUID: visit?.id ?? '',
    GuaHaoID: visit?.registrationId ?? '',
    FuZhenYJZID: (kind === 2 && patient.earlierVisit?.id) || '',
    DangQianZT: String(appointment.state),
    ZiXunFS: kind,
    YuYueSJ: serverDate(appointment.made),
    YouXiaoSJ: serverDate(appointment.validUntil),
    WenZhenSJ: serverDate(visit?.began ?? appointment.made),
    YuYueKSID: department.id,
    YuYueKSMC: department.name,
    YuYueYSID: doctor.number,
    YuYueYSXM: doctor.name,
    YuYueLY: kind ? '1' : '0',
    BingRenID: patient.id,
    BingRenXM: patient.name,
    XingBie: patient.sex,
    NianLin: patient.age,
    BingRenSJH: patient.phone,
    ShenFenZH: patient.identity,
    JiuZhenKH: patient.card,
    BingRenLBID: patient.category.id,
    BingRenLB: patient.category.name,
    OpenID: kind ? patient.openId : '',
    XiaoXiWDS: String(unreadOf(appointment)),
    JinE: 15,
    ZongJE: 15,
    ZhuYuanBZ: '0',
    ...(kind ? selfReport(patient, address) : emptyReport)
  }
}

export const outpatientRow = ({ patient, doctor, time, ...visit }: Registration): OutpatientRow => ({
  BingRenXM: patient.name,
  XingBie: patient.sex,
  NianLing: patient.age,
  YuYueSJ: minuteText(time),
  BeiZhu: visit.note,
  LianXiFS: patient.phone,
  JieZhenUID: visit.recordId,
  JiuZhenID: visit.visitId,
  JiuZhenKH: patient.card,
  JiuZhenRQ: dayText(time),
  JiuZhenKS: doctor.department.name
})

export const patientFile = (patient: Outpatient): PatientFile => ({
  BingRenID: patient.id,
  XingMing: patient.name,
  XingBie: patient.sex,
  LianXiFS: patient.phone,
  BingRenLBID: patient.category.id,
  BingRenLB: patient.category.name,
  JiuZhenKH: patient.card,
  ShenFenZH: patient.identity
})
