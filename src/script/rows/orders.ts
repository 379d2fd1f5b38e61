import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

export interface InpatientOrder {
  YiZhuID?: ServiceValue
  BingRenID?: ServiceValue
  /** In lists with pages, the first row holds the value for requesting the next page. */
  ZuiXiaoYZID?: ServiceValue
  YiZhuMC?: string | null
  /** Frequency, route, single dose and its unit. */
  PinLv?: string | null
  GeiYaoFS?: string | null
  DanCiJL?: ServiceValue
  DanCiJLDW?: string | null
  KaiZhuYSXM?: string | null
  KaiShiSJ?: ServerDateText | null
  /** Midnight of 1900-01-01 while the order runs. */
  TingZhiSJ?: ServerDateText | null
  /** "未保存", "未确认", "已确认", "已执行", "已停止", "已撤销" */
  YiZhuZTSM?: string | null
  /** Neighbouring rows with the same number are given together. */
  YiZhuZH?: ServiceValue
  /** "药品", "诊疗" */
  YiZhuLB?: string | null
  /** "未停", "已停" */
  TingZhiQK?: string | null
}
