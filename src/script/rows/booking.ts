import type { Loose } from '../loose'

export interface BookableDepartment {
  KESHIDM: Loose
  KESHIMC: Loose
}

/** A doctor's clinic on one day. Without a name, the doctor on duty holds it. */
export interface ScheduleRow {
  YISHENGDM: Loose
  YISHENGXM: Loose
  YISHENGZC: Loose
  /** Address of the picture. */
  YISHENGTX: Loose
  YISHENGSC: Loose
  /** Free numbers in the morning and in the afternoon; -1 if there is no clinic. */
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

/** A free number in a doctor's queue. */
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
  /** Password for collecting the number. */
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
