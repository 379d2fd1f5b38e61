import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

type Text = string | null | undefined

export interface FavouriteToolEntry {
  GongJuBT: Loose
  /** The calculator's code. */
  GongJuWJMC: Loose
}

export interface CaseLikes {
  DianZanShu: Loose
  /** 1: the user likes the case, 0: not. */
  ShiFouDZ?: Loose
}

export interface CaseListRow extends CaseLikes {
  BingLiID: Loose
  BiaoTi: Text
  LaiYuan: Text
  HuanZheXXMS: Text
  FaBuRQ: ServerDateText
  PingLunShu: Loose
  YueDuShu: Loose
}

export interface CaseDepartment {
  KeShiID: Loose
  KeShiMC: Text
}

/** HTML. If there are pictures, "<br><br>", picture tags, "<tallpine>" and the JSON text of the pictures follow. */
export type CaseRichText = Text

export type CaseSectionName =
  'BingShi' | 'LinChuangBX' | 'FuZhuJC' | 'TeShuJC' | 'ZhenDuan' | 'ZhiLiao' | 'ShouShu'

export interface CaseDetailRecord extends CaseLikes, Record<CaseSectionName, CaseRichText> {
  XingMing: Text
  XingBie: Text
  KeShi: Text
  HuanZheQKMS: Text
  PingLunShu: Loose
  /** JSON text of a list of `RelatedDiseaseEntry`. */
  ZhenDuanLB: Text
}

export interface RelatedDiseaseEntry {
  JiBingID: Loose
  JiBingMC: Text
}

export interface CaseComment {
  PingLunID: Loose
  ShouJiHao: Loose
  TouXiang: Text
  NiCheng: Loose
  PingLunSJ: ServerDateText
  PingLunNR: Loose
}

export interface DiseaseInfoItem {
  XiangMuMC: Text
  /** Markup. */
  XiangMuNR: Text
}

export interface DrugCategory {
  FenLeiDLID: Loose
  FenLeiDLMC: Text
}

export interface DrugSubcategory {
  FenLeiXLID: Loose
  FenLeiXLMC: Text
}

export interface DrugListRow {
  YaoPinID: Loose
  YaoPinMC: Text
  /** HTML that shows below the name. */
  YaoPinCD: Text
}

export interface DrugDetailEntry {
  Key: Text
  /** Markup. */
  Value: Loose
}

export interface ArticleHead {
  BiaoTi: Text
  /** Name of the source, and a second label. */
  ZiXunLYMC: Text
  SuoShuXXLY: Text
}

export interface ArticleRow extends ArticleHead {
  WenZhangID: Loose
  ZhaiYao: Text
}

export interface ArticleContent extends ArticleHead {
  NeiRong: Text
}

export interface Subscription {
  MingCheng: Text
  /** 1: subscribed. */
  ShiFouDY: Loose
}

export interface DepartmentSubscription extends Subscription {
  XueKeID: Loose
}

export interface SourceSubscription extends Subscription {
  ZiXunLYID: Loose
  TuPianDZ: Text
  DingYueRS: Loose
}

/** News, an official notice, a duty list or a Party item of the hospital. */
export interface NoticeRow {
  NeiRongID: Loose
  BiaoTi: Text
  /** 1: it has attachments. */
  YouWuFJ: Loose
  FaBuSJ: ServerDateText
  /** The hospital branch that published it; empty for Party items. */
  FenYuanMC?: Text
  /** HTML; only set for Party items. */
  ZhaiYao?: Text
}

export interface NoticeAttachment {
  FuJianDZ: string
  FuJianMC: string
  /** Key for requesting pictures of the attachment's pages. */
  FuJianURL: string
}

export interface NoticeContent {
  NeiRong: Text
  FuJianList?: NoticeAttachment[] | null
}

export interface QuizCategory {
  KaoShiLXID: Loose
  KaoShiLXMC: Text
}

export interface Question {
  ID: Loose
  TiMuXH: Loose
  TiMu: Text
  /** 0: single choice; anything else: multiple choice. */
  LeiXing: Loose
  /** The ids of the right options, sorted and joined. */
  DaAn: Loose
  FenZhi: Loose
  TiMuXXList: { MingChengID: Loose; MingCheng: Loose }[] | null
}

export interface QuizRecord {
  KaoShiLXMC: Text
  KaoShiSJSJ: ServerDateText
  ZongFen: Loose
}
