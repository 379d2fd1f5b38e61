import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

export interface AllianceArticle {
  ID: ServiceValue
  BiaoTi: ServiceValue
  TuPian: string | null
  FaBuSJ: ServerDateText | null
}

export interface AllianceNoticeRecord {
  XiaoXiLX: ServiceValue
  NeiRong: ServiceValue
  FaSongSJ: ServerDateText | null
}

export interface SystemNotice {
  ID: ServiceValue
  BiaoTi: ServiceValue
  ZhaiYao: ServiceValue
  BianJiSJ: ServerDateText | null
}

export interface CriticalValueMessage {
  科室: ServiceValue
  床位: ServiceValue
  姓名: ServiceValue
  项目名称: ServiceValue
  /** "MM-dd" */
  推送日期: ServiceValue
  病人ID: ServiceValue
  样本号: ServiceValue
  申请时间: ServerDateText | null
  接收时间: ServerDateText | null
}

/** Four lists with the same communities in the same order. */
export type AllianceServiceVolume = Record<
  'YuYueGHList' | 'YuYueJCList' | 'YuYueZYList' | 'YuYueFYList',
  { SheQuMC: ServiceValue; RenCi: ServiceValue }[] | null
>
