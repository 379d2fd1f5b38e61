import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

export interface LabReportRow {
  /** Number of the sample, by which the report is requested. */
  YangBenHao: string
  BingRenID: string
  XiangMuMC: string
  /** 1 this stay, 2 earlier stays. */
  ShuJuLX: ServiceValue
  /** Year and "MM-dd" of the day when the laboratory got the sample. */
  JieShouNF: string
  JieShouSJ2: string
  ShenQingSJ: ServerDateText
  JieShouSJ: ServerDateText
  BeiZhu: string
  ShenHeYJ: string
  YangBenLX: string
}

/** One value of a report. */
export interface LabResultRow {
  /** Id of the item, the same in every report. */
  JianYanZBID: string
  ZhongWenMC: string
  YingWenMC?: string
  JianYanJG: ServiceValue
  DanWei?: string
  /** "1" high and "-1" low where the hospital judges by flags; elsewhere the text to show. */
  JieGuoBZ?: ServiceValue
  /** Lower and upper bound. */
  CanKaoXX?: ServiceValue
  CanKaoSX?: ServiceValue
  /** The whole range as one text. */
  CanKaoFW?: ServiceValue
}

/** One value of an item over time. */
export interface LabTrendRow extends Pick<
  LabResultRow,
  'ZhongWenMC' | 'JianYanJG' | 'DanWei' | 'CanKaoXX' | 'CanKaoSX' | 'CanKaoFW'
> {
  JianYanRQ: ServerDateText
}
