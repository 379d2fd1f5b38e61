import type { Loose } from '../loose'

export interface ClinicDepartment {
  KESHIDM: Loose
  KESHIMC: Loose
}

/** Who holds a clinic on a day; without a name it is whoever is on duty. */
export interface ScheduleRow {
  YISHENGDM: Loose
  YISHENGXM: Loose
  YISHENGZC: Loose
  /** Address of the picture. */
  YISHENGTX: Loose
  YISHENGSC: Loose
  /** Numbers left in the morning and in the afternoon; -1 without a clinic then. */
  SHANGWUHYSYS: Loose
  XIAWUHYSYS: Loose
  ZHENLIAOF: Loose
  ZHENLIAOJSF: Loose
  YIZHOUPBID: Loose
  DANGTIANPBID: Loose
}

export interface DoctorDetails {
  YiShengSC: Loose
  YiShengJS: Loose
}

/** A number that can be booked. */
export interface FreeNumber {
  /** "08:00-08:30" */
  JIUZHENSJ: Loose
  RIQI: Loose
  GUAHAOXH: Loose
  GUAHAOBC: Loose
  GUAHAOLB: Loose
}

export interface BookedNumber {
  GUAHAOXH: Loose
  /** The password to collect it with. */
  QUHAOMM: Loose
}

/** The alliance's record of a booked number. */
export interface RegistrationRecord {
  YuYueGHID: Loose
  YuYueYYID: Loose
  /** "成功", "就诊" or "取消". */
  YuYueZT: Loose
  XingMing: Loose
  ShenFenZH: Loose
  ShouJiHao: Loose
  YuYueYY: Loose
  YuYueKS: Loose
  YuYueYS: Loose
  SheQuYS: Loose
  ShenQingSQMC: Loose
  JiuZhenRQ: Loose
  JiuZhenSJD: Loose
  GuaHaoFei: Loose
  GuaHaoXH: Loose
  QuHaoMM: Loose
}
