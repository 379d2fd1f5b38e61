import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'
import type { Fields, History, PrescriptionRecord, VitalSign } from './visit'

/** What patients report when they request a consultation. `TuPianDZ`: addresses of pictures, joined by "||". */
export type SelfReport = Fields<'BingQingMS' | 'TuPianDZ' | 'NanHai' | 'NvHai' | VitalSign | History>

/** An appointment of the online clinic. The chosen one is stored as `CF_ZiShu`. */
export interface Appointment extends SelfReport {
  YuYueJLUID?: Loose
  /** The visit's id, under the names that queues, chat and newer self-reports use. */
  JiuZhenID?: Loose
  JieZhenUID?: Loose
  JiuZhenUID?: Loose
  /** Id of the registration; set once the doctor has accepted. */
  GuaHaoID?: Loose
  /** The earlier visit that a repeat request continues. */
  FuZhenYJZID?: Loose
  /** 0 booked, 1 refused, 2 in consultation, 3 expired, 4 finished, 5 cancelled. */
  DangQianZT?: Loose
  /** 1 by text and picture, 2 repeat prescription. */
  ZiXunFS?: Loose
  /** Times of the request, its expiry and the consultation. */
  YuYueSJ?: ServerDateText | null
  YouXiaoSJ?: ServerDateText | null
  WenZhenSJ?: ServerDateText | null
  YuYueKSID?: Loose
  YuYueKSMC?: Loose
  YuYueYSID?: Loose
  YuYueYSXM?: Loose
  /** Where the appointment was made. */
  YuYueLY?: Loose
  BingRenID?: Loose
  BingRenXM?: Loose
  XingBie?: Loose
  NianLin?: Loose
  BingRenSJH?: Loose
  ShenFenZH?: Loose
  JiuZhenKH?: Loose
  BingRenLBID?: Loose
  BingRenLB?: Loose
  /** The account in the patients' app; without one nobody can write to the patient. */
  OpenID?: Loose
  /** Messages of the patient that the doctor has not read. */
  XiaoXiWDS?: Loose
  JinE?: Loose
  ZongJE?: Loose
  ZhuYuanBZ?: Loose
}

/** Somebody registered with the doctor today, or booked for later. */
export interface OutpatientRow {
  BingRenXM: Loose
  XingBie: Loose
  NianLing: Loose
  /** A text to show as it is, unlike `YuYueSJ` of an `Appointment`. */
  YuYueSJ: string | null
  BeiZhu: Loose
  LianXiFS: Loose
  JieZhenUID: Loose
  JiuZhenID: Loose
  JiuZhenKH: Loose
  JiuZhenRQ: Loose
  JiuZhenKS: Loose
}

export interface PatientFile {
  BingRenID: Loose
  XingMing: Loose
  XingBie: Loose
  LianXiFS: Loose
  BingRenLBID: Loose
  BingRenLB: Loose
  JiuZhenKH: Loose
  ShenFenZH: Loose
}

export interface ClinicPatientRow {
  BingRenXM: Loose
  JiuZhenKH: Loose
  ShenFenZH: Loose
}

export interface ConsultationMessage {
  /** The text, or the address of a picture. */
  NeiRong: Loose
  /** 1 text, 2 picture. */
  NeiRongLX: Loose
  /** 1: the doctor wrote it. */
  YiShengHFBZ: Loose
  CaoZuoSJ: ServerDateText | null
}

/** What was prescribed at the visit that a repeat request builds on. */
export interface PreviousVisit {
  JiuZhenRQ: Loose
  yiShengJZMList: PrescriptionRecord[] | null
}

/** A doctor's settings for the clinic, stored as `ydzj_SheZhi`. Saved whole, also with fields not named here. */
export interface ClinicSettings {
  /** The consulting department. */
  KeShiID?: Loose
  KeShiMC?: Loose
  /** 0 offline, 1 online, 2 busy. */
  CaoZuoZT?: Loose
  /** At the signature service: state of the doctor's application, reason of a refusal, the doctor's id. */
  YiShengQMZT?: Loose
  YiShengQMBZ?: Loose
  YiShengQMID?: Loose
  /** 1: only the clinic office may change introduction and specialities. */
  IsZhuanJia?: Loose
  YiShengJS?: Loose
  YiShengSC?: Loose
  /** Text of the current announcement. */
  GongGao?: Loose
  YiShengXM?: Loose
  /** From the doctor's last application for a signature. */
  ShouJiHao?: Loose
  ZhengJianID?: Loose
  ZiGeZhengLB?: Loose
  ZiGeZhengID?: Loose
}

export interface Announcement {
  GongGaoID: Loose
  GongGaoMC: Loose
}

/** A shift in the week: day 0 (Sunday) to 6; 1 morning, 2 afternoon, 3 evening. */
export interface Shift {
  XingQi: Loose
  BanCi: Loose
}

export interface ClinicDepartment {
  KeShiID: Loose
  KeShiMC: Loose
  PinYinMa: Loose
}
