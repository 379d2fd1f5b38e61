import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'
import type { OptionalFields, HistoryField, PrescriptionRecord, VitalSignField } from './visit'

/** What patients report when they request an appointment. `TuPianDZ`: addresses of pictures, joined by "||". */
export type SelfReport = OptionalFields<
  'BingQingMS' | 'TuPianDZ' | 'NanHai' | 'NvHai' | VitalSignField | HistoryField
>

/** An appointment of the online clinic. The chosen one is stored as `CF_ZiShu`. */
export interface Appointment extends SelfReport {
  YuYueJLUID?: ServiceValue
  /** The visit's id, under the names that queues, chat and repeat requests use. */
  JiuZhenID?: ServiceValue
  JieZhenUID?: ServiceValue
  JiuZhenUID?: ServiceValue
  /** Id of the registration; set once the doctor has accepted. */
  GuaHaoID?: ServiceValue
  /** The earlier visit that a repeat request continues. */
  FuZhenYJZID?: ServiceValue
  /** 0 booked, 1 refused, 2 in progress, 3 expired, 4 finished, 5 cancelled. */
  DangQianZT?: ServiceValue
  /** 1 by text and picture, 2 repeat prescription. */
  ZiXunFS?: ServiceValue
  /** Times of the request, its expiry and the visit. */
  YuYueSJ?: ServerDateText | null
  YouXiaoSJ?: ServerDateText | null
  WenZhenSJ?: ServerDateText | null
  YuYueKSID?: ServiceValue
  YuYueKSMC?: ServiceValue
  YuYueYSID?: ServiceValue
  YuYueYSXM?: ServiceValue
  /** Where the appointment was made. */
  YuYueLY?: ServiceValue
  BingRenID?: ServiceValue
  BingRenXM?: ServiceValue
  XingBie?: ServiceValue
  NianLin?: ServiceValue
  BingRenSJH?: ServiceValue
  ShenFenZH?: ServiceValue
  JiuZhenKH?: ServiceValue
  BingRenLBID?: ServiceValue
  BingRenLB?: ServiceValue
  /** The account in the patients' app; without one nobody can write to the patient. */
  OpenID?: ServiceValue
  /** Messages of the patient that the doctor has not read. */
  XiaoXiWDS?: ServiceValue
  JinE?: ServiceValue
  ZongJE?: ServiceValue
  ZhuYuanBZ?: ServiceValue
}

/** Somebody registered with the doctor today, or booked for later. */
export interface OutpatientRow {
  BingRenXM: ServiceValue
  XingBie: ServiceValue
  NianLing: ServiceValue
  /** A text to show as it is, unlike `YuYueSJ` of an `Appointment`. */
  YuYueSJ: string | null
  BeiZhu: ServiceValue
  LianXiFS: ServiceValue
  JieZhenUID: ServiceValue
  JiuZhenID: ServiceValue
  JiuZhenKH: ServiceValue
  JiuZhenRQ: ServiceValue
  JiuZhenKS: ServiceValue
}

export interface PatientProfile {
  BingRenID: ServiceValue
  XingMing: ServiceValue
  XingBie: ServiceValue
  LianXiFS: ServiceValue
  BingRenLBID: ServiceValue
  BingRenLB: ServiceValue
  JiuZhenKH: ServiceValue
  ShenFenZH: ServiceValue
}

export interface ClinicPatientRow {
  BingRenXM: ServiceValue
  JiuZhenKH: ServiceValue
  ShenFenZH: ServiceValue
}

export interface ClinicChatMessage {
  /** The text, or the address of a picture. */
  NeiRong: ServiceValue
  /** 1 text, 2 picture. */
  NeiRongLX: ServiceValue
  /** 1: the doctor wrote it. */
  YiShengHFBZ: ServiceValue
  CaoZuoSJ: ServerDateText | null
}

/** What was prescribed at the visit that a repeat request names, or else at the latest one. */
export interface EarlierPrescriptions {
  JiuZhenRQ: ServiceValue
  yiShengJZMList: PrescriptionRecord[] | null
}

/** A doctor's settings for the clinic, stored as `ydzj_SheZhi`. Saved whole, also with fields not named here. */
export interface ClinicSettings {
  /** The consulting department. */
  KeShiID?: ServiceValue
  KeShiMC?: ServiceValue
  /** 0 offline, 1 online, 2 busy. */
  CaoZuoZT?: ServiceValue
  /** At the signature service: state of the doctor's application, reason of a refusal, the doctor's id. */
  YiShengQMZT?: ServiceValue
  YiShengQMBZ?: ServiceValue
  YiShengQMID?: ServiceValue
  /** 1: only the clinic office may change introduction and specialities. */
  IsZhuanJia?: ServiceValue
  YiShengJS?: ServiceValue
  YiShengSC?: ServiceValue
  /** Text of the current announcement. */
  GongGao?: ServiceValue
  YiShengXM?: ServiceValue
  /** From the doctor's last application for a signature. */
  ShouJiHao?: ServiceValue
  ZhengJianID?: ServiceValue
  ZiGeZhengLB?: ServiceValue
  ZiGeZhengID?: ServiceValue
}

export interface Announcement {
  GongGaoID: ServiceValue
  GongGaoMC: ServiceValue
}

/** A shift in the week: day 0 (Sunday) to 6; 1 morning, 2 afternoon, 3 evening. */
export interface ClinicShift {
  XingQi: ServiceValue
  BanCi: ServiceValue
}

export interface ClinicDepartment {
  KeShiID: ServiceValue
  KeShiMC: ServiceValue
  PinYinMa: ServiceValue
}
