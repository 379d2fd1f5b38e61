import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

/** A right that a reviewer can give; sent back whole. */
export interface ReviewRole {
  JueSeID: ServiceValue
  JueSeMC: string
  Check?: boolean
}

/** An application for an account, as its reviewer sees it. */
export interface RegistrationReviewRecord {
  YongHuID: ServiceValue
  ZhiGongXM: string
  ZhiGongGH: ServiceValue
  ShouJiHao: ServiceValue
  LaiYuan: string
  KeShiMC: string
  YiShengZYBH?: ServiceValue
  ZhiGongLB?: string
  /** Empty: `ZhiGongLB` and `YiShengZYBH` have to be loaded separately. */
  ZhuangTai?: ServiceValue
  ShenQingSJT: ServerDateText
  /** "1" approved, "2" refused. */
  ShenHeJG?: ServiceValue
  ShenHeRen?: string
  ShenHeSJT?: ServerDateText
  JuJueYY?: string
  /** The rights that can be given; after the review, only the given ones. */
  YongHuSHQXList: ReviewRole[] | null
  /** How many records match, over all pages. */
  ZongRenShu: ServiceValue
}
