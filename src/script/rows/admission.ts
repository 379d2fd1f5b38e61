import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

type When = ServerDateText | null

/** Whom an application is for. */
interface ApplicationPatient {
  XingMing?: Loose
  XingBie?: Loose
  NianLing?: Loose
  ShouJiHao?: Loose
  ShenFenZH?: Loose
  JiuZhenKH?: Loose
  LianXiRen?: Loose
  GuanXi?: Loose
}

/** The same with address and contact, as the registry names them. */
export interface Applicant extends ApplicationPatient {
  HuanZheID?: Loose
  JiaTingDZ?: Loose
  LianXiRDH?: Loose
}

/** An application in the applicant's lists. */
export interface ApplicationSummary {
  RuYuanSQID: Loose
  XingMing: Loose
  RuYuanKS: Loose
  RuYuanBQ: Loose
  YuYueZYSJ: When
  ShenQingZT: Loose
  /** 1 marks the row. */
  CaoZuoZT: Loose
  BingRenID: Loose
  BingAnHao: Loose
  YuYueYY: Loose
  /** 1: the hospital's record of the stay can be read. */
  TiaoZhuanLX: Loose
}

export interface ApplicationDetail extends ApplicationPatient {
  ShenQingZT: Loose
  YiYuanCZR: Loose
  JuJueYY: Loose
  JiaTingDZ: Loose
  LianXiDH: Loose
  YuYueZYSJ: When
  LinChuangZD: Loose
  BingLiID: Loose
  RuYuanBQ: Loose
  RuYuanKS: Loose
  SheQuYS: Loose
  ShenQingSQM: Loose
  ShenQingSJ: When
  /** The stay that came of it, and where. */
  BingRenID: Loose
  HospitalID: Loose
}

/** 1 waiting, 2 confirmed, 4 refused. */
export type ReviewKind = 1 | 2 | 4

/** An application as the receiving side sees it. */
export interface ReviewRow extends ApplicationPatient {
  RuYuanSQID: Loose
  RuYuanSQDH: Loose
  JiaTingZZ: Loose
  LinChuangZD: Loose
  ShenQingSQ: Loose
  ShenQingYY: Loose
  ShenQingYS: Loose
  ShenQingSJ: When
  RuYuanKS: Loose
  RuYuanKSID: Loose
  ChuangWei: Loose
  YuYueZYSJ: When
  JuJueYY: Loose
  YiYuanCZR: Loose
  YiYuanCZRSJ: When
  /** In lists: how many rows all pages have. */
  ZongRenShu?: Loose
}

/** A patient of the hospital who may be referred. */
export interface TransferPatient extends ApplicationPatient {
  BingRenID: Loose
  JiaTingZZ: Loose
  LianXiRDH: Loose
  LinChuangZD: Loose
  KeShi: Loose
  ChuangHao: Loose
  BingAnHao: Loose
  RuYuanSJ: When
  ChuYuanSJ: When
}

export interface WardRow {
  BingQuID: Loose
  BingQuMC: Loose
  PinYinMa: Loose
}

/** With the ward that it belongs to, if there is one. */
export interface AdmittingDepartmentRow extends WardRow {
  KeShiID: Loose
  KeShiMC: Loose
}

/** What the choosers answer; a department may name its ward. */
export interface ChosenPlace {
  id?: Loose
  title?: Loose
  bqid?: Loose
  bqmc?: Loose
}

export interface CaseRecord {
  BingLiSM?: Loose
  TuPianList?: { WenJianLJ: string }[] | null
}
