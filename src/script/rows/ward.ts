import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

/** A patient of the ward list; which fields come depends on the hospital. */
export interface WardPatient {
  /** Id of the stay. */
  BingRenID: string
  BingRenXM: string
  /** Written out: "68岁", "12天". */
  NianLing?: string | null
  XingBie?: string
  ChuangHao?: ServiceValue
  /** Number of the medical record. */
  BingAnHao?: string
  Empi?: string
  ShenFenZH?: string
  YuanQuID?: string
  KeShiID?: string
  KeShiMC?: string
  BingQuID?: string
  BingQuMC?: string
  ZhuZhiYS?: string
  /** "yyyy-MM-dd HH:mm:ss" */
  RuYuanRQ?: string
  RuYuanZD?: string
  /** Days in hospital, maybe followed by "天". */
  ZhuYuanTS?: ServiceValue
  /** Care level: 0 特级 to 3 三级. */
  HuLiJB?: ServiceValue
  /** "病危", "病重" */
  WeiZhongQK?: string
  ShouShuQK?: string
  /** "0": not a newborn. */
  YingErID?: string
  /** "1": pregnant. */
  YingErBZ?: ServiceValue
  /** Infection control: "疑似", "确认", "干预", "排除". */
  YuanGanBZ?: string
  /** Risk of a thrombosis: "低危", "中危", "高危". */
  VTE?: string
  /** Herbal medicine. */
  CaoYao?: string
  /** Readmission: 1, or 15 if within 15 days. */
  zry?: ServiceValue
  GanRan?: string
  BingLiSX?: ServiceValue
  /** 1: came from another department. */
  ZhuanKeBZ?: ServiceValue
  CP?: ServiceValue
  MDRO?: ServiceValue
  /** 1: looked after by the glucose team as well. */
  LeiBie?: ServiceValue
}

/** One record of the infection-control office. */
export interface InfectionRecord {
  INFECTED_TIME: ServerDateText
  INFECTED_PART: string
  GENERATETIME: string
  FOCUS: string
  DRUG_RESISTANT: string
  ISNOSOCOMIAL: string
  REASON: string
  TIMES: ServiceValue
  STATE: string
  /** What the ward answered: null nothing yet, "0" no infection, else an infection. */
  REPORT_CONTENT?: ServiceValue
  MESSAGE: string
}

export interface CareGroup {
  ZhenLiaoXZID: string
  ZhenLiaoXZMC: string
}
