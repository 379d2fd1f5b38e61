import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

/** A saved referral form; its four groups are JSON texts. */
export interface SavedReferral {
  ID: Loose
  BingRenXM: Loose
  ZhuYuanKSID: Loose
  ZhuYuanKSMC: Loose
  BingRenXX: string | null
  ZhuanSongXX: string | null
  JieZhenXX: string | null
  BingQingGK: string | null
}

export interface ThreadSummary {
  openID: Loose
  BingRenXM: Loose
  XingBie: Loose
  BingQingMS: Loose
  YiShengXM: Loose
  XiaJiYSXM: Loose
  lastMessageTime: Loose
  /** Unread messages. */
  tipsNum: Loose
}

/** The consulted doctor (`YiSheng`), the asking one (`XiaJiYS`) and their patient. */
export interface ThreadParticipants {
  YiShengID?: Loose
  YiShengXM?: Loose
  XiaJiYSID?: Loose
  XiaJiYSXM?: Loose
  XiaJiYYID?: Loose
  BingRenID?: Loose
  BingRenXM?: Loose
  BingRenSJ?: Loose
  ShenFenZH?: Loose
}

export interface ThreadMessage extends ThreadParticipants {
  NeiRong: Loose
  CaoZuoSJ: ServerDateText | null
  /** 0: written by the consulted doctor, 1: by the asking one. */
  YiShengHFBZ: Loose
}

export interface PartnerDoctor {
  ZhiGongID: Loose
  ZhiGongXM: Loose
}

/** A case that was referred up or down. */
export interface ReferralCaseRow {
  ID: Loose
  BingRenID: Loose
  BingRenXM: Loose
  ZhuYuanKSMC: Loose
  GongXiangSJ: Loose
  YiYuanMC: Loose
  /** The institution that has the patient's record. */
  HospitalID: Loose
  YiYuanYSXM: Loose
  /** "(上转病历)", "(下转病历)" or empty. */
  ZhenDuan: Loose
  /** null until it has been reviewed. */
  ShiFouSH: Loose | boolean
}

/** A community hospital that records are handed down to. */
export interface Branch {
  FenYuanID: Loose
  FenYuanMC: Loose
}
