import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

export interface AllianceArticle {
  ID: Loose
  BiaoTi: Loose
  TuPian: string | null
  FaBuSJ: ServerDateText | null
}

export interface AllianceNoticeRecord {
  XiaoXiLX: Loose
  NeiRong: Loose
  FaSongSJ: ServerDateText | null
}

export interface SystemNotice {
  ID: Loose
  BiaoTi: Loose
  ZhaiYao: Loose
  BianJiSJ: ServerDateText | null
}

export interface CriticalValueMessage {
  科室: Loose
  床位: Loose
  姓名: Loose
  项目名称: Loose
  /** "MM-dd" */
  推送日期: Loose
  病人ID: Loose
  样本号: Loose
  申请时间: ServerDateText | null
  接收时间: ServerDateText | null
}

/** Four lists with the same communities in the same order. */
export type AllianceServiceVolume = Record<
  'YuYueGHList' | 'YuYueJCList' | 'YuYueZYList' | 'YuYueFYList',
  { SheQuMC: Loose; RenCi: Loose }[] | null
>
