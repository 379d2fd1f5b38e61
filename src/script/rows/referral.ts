import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

/** A saved referral form; its four groups are JSON texts. */
export interface SavedReferral {
  ID: ServiceValue
  BingRenXM: ServiceValue
  ZhuYuanKSID: ServiceValue
  ZhuYuanKSMC: ServiceValue
  BingRenXX: string | null
  ZhuanSongXX: string | null
  JieZhenXX: string | null
  BingQingGK: string | null
}

export interface HelpThreadSummary {
  openID: ServiceValue
  BingRenXM: ServiceValue
  XingBie: ServiceValue
  BingQingMS: ServiceValue
  YiShengXM: ServiceValue
  XiaJiYSXM: ServiceValue
  lastMessageTime: ServiceValue
  /** Unread messages. */
  tipsNum: ServiceValue
}

/** The consulted doctor (`YiSheng`), the asking one (`XiaJiYS`) and their patient. */
export interface HelpThreadParticipants {
  YiShengID?: ServiceValue
  YiShengXM?: ServiceValue
  XiaJiYSID?: ServiceValue
  XiaJiYSXM?: ServiceValue
  XiaJiYYID?: ServiceValue
  BingRenID?: ServiceValue
  BingRenXM?: ServiceValue
  BingRenSJ?: ServiceValue
  ShenFenZH?: ServiceValue
}

export interface HelpThreadMessage extends HelpThreadParticipants {
  NeiRong: ServiceValue
  CaoZuoSJ: ServerDateText | null
  /** 0: written by the consulted doctor, 1: by the asking one. */
  YiShengHFBZ: ServiceValue
}

export interface PartnerDoctor {
  ZhiGongID: ServiceValue
  ZhiGongXM: ServiceValue
}

/** A case that was referred up or down. */
export interface ReferralCaseRow {
  ID: ServiceValue
  BingRenID: ServiceValue
  BingRenXM: ServiceValue
  ZhuYuanKSMC: ServiceValue
  GongXiangSJ: ServiceValue
  YiYuanMC: ServiceValue
  /** The institution that has the patient's record. */
  HospitalID: ServiceValue
  YiYuanYSXM: ServiceValue
  /** "(上转病历)", "(下转病历)" or empty. */
  ZhenDuan: ServiceValue
  /** null until it has been reviewed. */
  ShiFouSH: ServiceValue | boolean
}

/** A community hospital that records are handed down to. */
export interface BranchHospital {
  FenYuanID: ServiceValue
  FenYuanMC: ServiceValue
}
