import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

type When = ServerDateText | null

/** The patient in an application for admission. */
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

/** A patient with address and contact, in the field names of the registry. */
export interface Applicant extends ApplicationPatient {
  HuanZheID?: Loose
  JiaTingDZ?: Loose
  LianXiRDH?: Loose
}

/** An application in the lists of the doctors who apply. */
export interface ApplicationSummary {
  RuYuanSQID: Loose
  XingMing: Loose
  RuYuanKS: Loose
  RuYuanBQ: Loose
  YuYueZYSJ: When
  ShenQingZT: Loose
  /** 1: decided, but not opened since. Such rows are marked. */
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
  /** Id of the stay that followed, and its hospital. */
  BingRenID: Loose
  HospitalID: Loose
}

/** Applications: 1 waiting, 2 confirmed, 4 refused. */
export type ReviewKind = 1 | 2 | 4

/** An application as the receiving hospital sees it. */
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
  /** In lists: the number of rows on all pages. */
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

/** A department, and the ward that it belongs to, if any. */
export interface AdmittingDepartmentRow extends WardRow {
  KeShiID: Loose
  KeShiMC: Loose
}

/** A ward or department that the user has picked; `bqid` and `bqmc` are a department's ward. */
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
