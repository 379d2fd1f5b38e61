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
  /** Empty: `ZhiGongLB` and `YiShengZYBH` have to be loaded separately. */
  ZhuangTai?: Loose
  ShenQingSJT: ServerDateText
  /** "1" approved, "2" refused. */
  ShenHeJG?: Loose
  ShenHeRen?: string
  ShenHeSJT?: ServerDateText
  JuJueYY?: string
  /** The rights that can be given; after the review, only the given ones. */
  YongHuSHQXList: ReviewRole[] | null
  /** How many records match, over all pages. */
  ZongRenShu: Loose
}
