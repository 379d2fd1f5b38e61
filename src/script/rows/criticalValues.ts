import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'
import type { LabReportRow } from './labs'

/** The fields needed to open a lab report. */
type LabReportFields = Pick<
  LabReportRow,
  'BingRenID' | 'YangBenHao' | 'ShenQingSJ' | 'JieShouSJ' | 'XiangMuMC' | 'BeiZhu' | 'ShenHeYJ' | 'YangBenLX'
>

/** A critical lab value, with the fields that open its report. */
export interface CriticalLabFields extends Partial<LabReportFields> {
  /** The patient's department and bed. */
  DangQianKS?: string | null
  DangQianCW?: ServiceValue
  BingRenXM?: string | null
  /** The value's name. */
  JianYanZBMC?: string | null
  /** 1 outpatient, 2 inpatient. */
  JiuZhenLX?: ServiceValue
  BingAnHao?: ServiceValue
}

interface ConfirmationFields {
  XingBie?: string | null
  NianLing?: ServiceValue
  /** Exactly "已确认" once somebody has confirmed it. */
  QueRenZT?: string | null
  QueRenSJ?: ServerDateText | null
}

export interface LabCriticalValue extends CriticalLabFields, ConfirmationFields {
  JiLuXH: ServiceValue
  JianYanXMMC?: string | null
  /** Result, unit and reference range. */
  JianYanJGZ?: ServiceValue
  XIANGMUDW?: string | null
  CanKaoFW?: ServiceValue
  /** Remark and name of the person who has confirmed it. */
  QueRenBZ?: ServiceValue
  QueRenRen?: string | null
}

/** An exam with a critical result, with the fields that open its report. */
export interface CriticalExamFields {
  JianChaID?: ServiceValue
  JianChaXM?: string | null
  /** 0 outpatient, 1 inpatient. */
  ZhuYuanBZ?: ServiceValue
  ChuangWeiHao?: ServiceValue
  BingRenXM?: string | null
  BingRenID?: ServiceValue
  JiuZhenKH?: ServiceValue
}

export interface ExamCriticalValue extends CriticalExamFields, ConfirmationFields {
  BaoGaoSJT?: ServerDateText | null
  ShenQingKS?: string | null
  SuoJian?: ServiceValue
  ZhenDuanJG?: ServiceValue
  QueRenYJ?: ServiceValue
  QueRenRXM?: string | null
}

/** A push that the hospital has sent about a critical value. */
export interface CriticalValueNotice extends CriticalLabFields {
  TuiSongSJ?: ServerDateText | null
  /** 1 or nothing: lab, 2: exam. */
  YeWuLX?: ServiceValue
  JianChaID?: ServiceValue
}
