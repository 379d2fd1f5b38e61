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

/** Markup, "<br><br>", picture tags, "<tallpine>" and the JSON text of the pictures; without pictures markup alone. */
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
  /** Markup below the name. */
  YaoPinCD: Text
}

export interface DrugDetailEntry {
  Key: Text
  /** Markup. */
  Value: Loose
}

export interface ArticleHead {
  BiaoTi: Text
  /** The source, and a second label of it. */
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

/** News, an official notice, a duty list or a party item of the hospital. */
export interface NoticeRow {
  NeiRongID: Loose
  BiaoTi: Text
  /** 1: it has attachments. */
  YouWuFJ: Loose
  FaBuSJ: ServerDateText
  /** The branch that published it; party items have none. */
  FenYuanMC?: Text
  /** Markup, of party items only. */
  ZhaiYao?: Text
}

export interface NoticeAttachment {
  FuJianDZ: string
  FuJianMC: string
  /** The key under which the service draws its pages. */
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
