import type { ServiceValue } from '../serviceValue'

export interface BookableDepartment {
  KESHIDM: ServiceValue
  KESHIMC: ServiceValue
}

/** A doctor's clinic on one day. Without a name, the doctor on duty holds it. */
export interface ScheduleRow {
  YISHENGDM: ServiceValue
  YISHENGXM: ServiceValue
  YISHENGZC: ServiceValue
  /** Address of the picture. */
  YISHENGTX: ServiceValue
  YISHENGSC: ServiceValue
  /** Free numbers in the morning and in the afternoon; -1 if there is no clinic. */
  SHANGWUHYSYS: ServiceValue
  XIAWUHYSYS: ServiceValue
  ZHENLIAOF: ServiceValue
  ZHENLIAOJSF: ServiceValue
  YIZHOUPBID: ServiceValue
  DANGTIANPBID: ServiceValue
}

export interface DoctorDetails {
  YiShengSC: ServiceValue
  YiShengJS: ServiceValue
}

/** A free number in a doctor's queue. */
export interface FreeSlot {
  /** "08:00-08:30" */
  JIUZHENSJ: ServiceValue
  RIQI: ServiceValue
  GUAHAOXH: ServiceValue
  GUAHAOBC: ServiceValue
  GUAHAOLB: ServiceValue
}

export interface BookedSlot {
  GUAHAOXH: ServiceValue
  /** Password for collecting the number. */
  QUHAOMM: ServiceValue
}

/** The alliance's record of a booked number. */
export interface RegistrationRecord {
  YuYueGHID: ServiceValue
  YuYueYYID: ServiceValue
  /** "成功", "就诊" or "取消". */
  YuYueZT: ServiceValue
  XingMing: ServiceValue
  ShenFenZH: ServiceValue
  ShouJiHao: ServiceValue
  YuYueYY: ServiceValue
  YuYueKS: ServiceValue
  YuYueYS: ServiceValue
  SheQuYS: ServiceValue
  ShenQingSQMC: ServiceValue
  JiuZhenRQ: ServiceValue
  JiuZhenSJD: ServiceValue
  GuaHaoFei: ServiceValue
  GuaHaoXH: ServiceValue
  QuHaoMM: ServiceValue
}
