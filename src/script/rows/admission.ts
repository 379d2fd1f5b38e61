import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

type DateText = ServerDateText | null

/** The patient in an application for admission. */
interface ApplicationPatient {
  XingMing?: ServiceValue
  XingBie?: ServiceValue
  NianLing?: ServiceValue
  ShouJiHao?: ServiceValue
  ShenFenZH?: ServiceValue
  JiuZhenKH?: ServiceValue
  LianXiRen?: ServiceValue
  GuanXi?: ServiceValue
}

/** A patient with address and contact, in the field names of the registry. */
export interface PatientWithContact extends ApplicationPatient {
  HuanZheID?: ServiceValue
  JiaTingDZ?: ServiceValue
  LianXiRDH?: ServiceValue
}

/** An application in the lists of the doctors who apply. */
export interface AdmissionApplicationRow {
  RuYuanSQID: ServiceValue
  XingMing: ServiceValue
  RuYuanKS: ServiceValue
  RuYuanBQ: ServiceValue
  YuYueZYSJ: DateText
  ShenQingZT: ServiceValue
  /** 1: decided, but not opened since. Such rows are marked. */
  CaoZuoZT: ServiceValue
  BingRenID: ServiceValue
  BingAnHao: ServiceValue
  YuYueYY: ServiceValue
  /** 1: the hospital's record of the stay can be read. */
  TiaoZhuanLX: ServiceValue
}

export interface AdmissionApplication extends ApplicationPatient {
  ShenQingZT: ServiceValue
  YiYuanCZR: ServiceValue
  JuJueYY: ServiceValue
  JiaTingDZ: ServiceValue
  LianXiDH: ServiceValue
  YuYueZYSJ: DateText
  LinChuangZD: ServiceValue
  BingLiID: ServiceValue
  RuYuanBQ: ServiceValue
  RuYuanKS: ServiceValue
  SheQuYS: ServiceValue
  ShenQingSQM: ServiceValue
  ShenQingSJ: DateText
  /** Id of the stay that followed, and its hospital. */
  BingRenID: ServiceValue
  HospitalID: ServiceValue
}

/** Applications: 1 waiting, 2 confirmed, 4 refused. */
export type ReviewKind = 1 | 2 | 4

/** An application as the receiving hospital sees it. */
export interface AdmissionReviewRow extends ApplicationPatient {
  RuYuanSQID: ServiceValue
  RuYuanSQDH: ServiceValue
  JiaTingZZ: ServiceValue
  LinChuangZD: ServiceValue
  ShenQingSQ: ServiceValue
  ShenQingYY: ServiceValue
  ShenQingYS: ServiceValue
  ShenQingSJ: DateText
  RuYuanKS: ServiceValue
  RuYuanKSID: ServiceValue
  ChuangWei: ServiceValue
  YuYueZYSJ: DateText
  JuJueYY: ServiceValue
  YiYuanCZR: ServiceValue
  YiYuanCZRSJ: DateText
  /** In lists: the number of rows on all pages. */
  ZongRenShu?: ServiceValue
}

/** A patient of the hospital who may be referred. */
export interface ReferablePatient extends ApplicationPatient {
  BingRenID: ServiceValue
  JiaTingZZ: ServiceValue
  LianXiRDH: ServiceValue
  LinChuangZD: ServiceValue
  KeShi: ServiceValue
  ChuangHao: ServiceValue
  BingAnHao: ServiceValue
  RuYuanSJ: DateText
  ChuYuanSJ: DateText
}

export interface WardRow {
  BingQuID: ServiceValue
  BingQuMC: ServiceValue
  PinYinMa: ServiceValue
}

/** A department, and the ward that it belongs to, if any. */
export interface AdmittingDepartmentRow extends WardRow {
  KeShiID: ServiceValue
  KeShiMC: ServiceValue
}

/** A ward or department that the user has picked; `bqid` and `bqmc` are a department's ward. */
export interface ChosenWardOrDepartment {
  id?: ServiceValue
  title?: ServiceValue
  bqid?: ServiceValue
  bqmc?: ServiceValue
}

export interface CaseRecord {
  BingLiSM?: ServiceValue
  TuPianList?: { WenJianLJ: string }[] | null
}
