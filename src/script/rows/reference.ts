import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

type OptionalText = string | null | undefined

export interface FavouriteToolEntry {
  GongJuBT: ServiceValue
  /** The calculator's code. */
  GongJuWJMC: ServiceValue
}

export interface CaseLikes {
  DianZanShu: ServiceValue
  /** 1: the user likes the case, 0: not. */
  ShiFouDZ?: ServiceValue
}

export interface CaseListRow extends CaseLikes {
  BingLiID: ServiceValue
  BiaoTi: OptionalText
  LaiYuan: OptionalText
  HuanZheXXMS: OptionalText
  FaBuRQ: ServerDateText
  PingLunShu: ServiceValue
  YueDuShu: ServiceValue
}

export interface CaseDepartment {
  KeShiID: ServiceValue
  KeShiMC: OptionalText
}

/** HTML. If there are pictures, "<br><br>", picture tags, "<tallpine>" and the JSON text of the pictures follow. */
export type CaseRichText = OptionalText

export type CaseSectionName =
  'BingShi' | 'LinChuangBX' | 'FuZhuJC' | 'TeShuJC' | 'ZhenDuan' | 'ZhiLiao' | 'ShouShu'

export interface CaseDetailRecord extends CaseLikes, Record<CaseSectionName, CaseRichText> {
  XingMing: OptionalText
  XingBie: OptionalText
  KeShi: OptionalText
  HuanZheQKMS: OptionalText
  PingLunShu: ServiceValue
  /** JSON text of a list of `RelatedDiseaseEntry`. */
  ZhenDuanLB: OptionalText
}

export interface RelatedDiseaseEntry {
  JiBingID: ServiceValue
  JiBingMC: OptionalText
}

export interface CaseComment {
  PingLunID: ServiceValue
  ShouJiHao: ServiceValue
  TouXiang: OptionalText
  NiCheng: ServiceValue
  PingLunSJ: ServerDateText
  PingLunNR: ServiceValue
}

export interface DiseaseInfoItem {
  XiangMuMC: OptionalText
  /** Markup. */
  XiangMuNR: OptionalText
}

export interface DrugCategory {
  FenLeiDLID: ServiceValue
  FenLeiDLMC: OptionalText
}

export interface DrugSubcategory {
  FenLeiXLID: ServiceValue
  FenLeiXLMC: OptionalText
}

export interface DrugListRow {
  YaoPinID: ServiceValue
  YaoPinMC: OptionalText
  /** HTML that shows below the name. */
  YaoPinCD: OptionalText
}

export interface DrugDetailEntry {
  Key: OptionalText
  /** Markup. */
  Value: ServiceValue
}

export interface ArticleHead {
  BiaoTi: OptionalText
  /** Name of the source, and a second label. */
  ZiXunLYMC: OptionalText
  SuoShuXXLY: OptionalText
}

export interface ArticleRow extends ArticleHead {
  WenZhangID: ServiceValue
  ZhaiYao: OptionalText
}

export interface ArticleContent extends ArticleHead {
  NeiRong: OptionalText
}

export interface Subscription {
  MingCheng: OptionalText
  /** 1: subscribed. */
  ShiFouDY: ServiceValue
}

export interface SubjectSubscription extends Subscription {
  XueKeID: ServiceValue
}

export interface SourceSubscription extends Subscription {
  ZiXunLYID: ServiceValue
  TuPianDZ: OptionalText
  DingYueRS: ServiceValue
}

/** News, an official notice, a duty list or a Party item of the hospital. */
export interface NoticeRow {
  NeiRongID: ServiceValue
  BiaoTi: OptionalText
  /** 1: it has attachments. */
  YouWuFJ: ServiceValue
  FaBuSJ: ServerDateText
  /** The hospital branch that published it; empty for Party items. */
  FenYuanMC?: OptionalText
  /** HTML; only set for Party items. */
  ZhaiYao?: OptionalText
}

export interface NoticeAttachment {
  FuJianDZ: string
  FuJianMC: string
  /** Key for requesting pictures of the attachment's pages. */
  FuJianURL: string
}

export interface NoticeContent {
  NeiRong: OptionalText
  FuJianList?: NoticeAttachment[] | null
}

export interface QuizCategory {
  KaoShiLXID: ServiceValue
  KaoShiLXMC: OptionalText
}

export interface QuizQuestion {
  ID: ServiceValue
  TiMuXH: ServiceValue
  TiMu: OptionalText
  /** 0: single choice; anything else: multiple choice. */
  LeiXing: ServiceValue
  /** The ids of the right options, sorted and joined. */
  DaAn: ServiceValue
  FenZhi: ServiceValue
  TiMuXXList: { MingChengID: ServiceValue; MingCheng: ServiceValue }[] | null
}

export interface QuizRecord {
  KaoShiLXMC: OptionalText
  KaoShiSJSJ: ServerDateText
  ZongFen: ServiceValue
}
