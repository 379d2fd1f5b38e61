import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

/** A right that a reviewer can give; sent back whole. */
export interface ReviewRole {
  JueSeID: Loose
  JueSeMC: string
  Check?: boolean
}

/** An application for an account, as its reviewer sees it. */
export interface RegistrationReviewRecord {
  YongHuID: Loose
  ZhiGongXM: string
  ZhiGongGH: Loose
  ShouJiHao: Loose
  LaiYuan: string
  KeShiMC: string
  YiShengZYBH?: Loose
  ZhiGongLB?: string
  /** Empty: the staff category and the certificate number have to be asked for. */
  ZhuangTai?: Loose
  ShenQingSJT: ServerDateText
  /** "1" approved, "2" refused. */
  ShenHeJG?: Loose
  ShenHeRen?: string
  ShenHeSJT?: ServerDateText
  JuJueYY?: string
  /** What can be given, then what was given. */
  YongHuSHQXList: ReviewRole[] | null
  /** How many records match, over all pages. */
  ZongRenShu: Loose
}
