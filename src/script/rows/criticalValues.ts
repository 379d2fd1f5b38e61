import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'
import type { LabReportRow } from './labs'

/** The fields needed to open a lab report. */
type LabReportHead = Pick<
  LabReportRow,
  'BingRenID' | 'YangBenHao' | 'ShenQingSJ' | 'JieShouSJ' | 'XiangMuMC' | 'BeiZhu' | 'ShenHeYJ' | 'YangBenLX'
>

/** A critical lab value, with the fields that open its report. */
export interface LabAlarm extends Partial<LabReportHead> {
  /** The patient's department and bed. */
  DangQianKS?: string | null
  DangQianCW?: Loose
  BingRenXM?: string | null
  /** The value's name. */
  JianYanZBMC?: string | null
  /** 1 outpatient, 2 inpatient. */
  JiuZhenLX?: Loose
  BingAnHao?: Loose
}

interface Confirmable {
  XingBie?: string | null
  NianLing?: Loose
  /** Exactly "已确认" once a doctor has confirmed it. */
  QueRenZT?: string | null
  QueRenSJ?: ServerDateText | null
}

export interface LabCriticalValue extends LabAlarm, Confirmable {
  JiLuXH: Loose
  JianYanXMMC?: string | null
  /** Result, unit and reference range. */
  JianYanJGZ?: Loose
  XIANGMUDW?: string | null
  CanKaoFW?: Loose
  /** Remark and name of the doctor who has confirmed it. */
  QueRenBZ?: Loose
  QueRenRen?: string | null
}

/** An exam with a critical result, with the fields that open its report. */
export interface ExamAlarm {
  JianChaID?: Loose
  JianChaXM?: string | null
  /** 0 outpatient, 1 inpatient. */
  ZhuYuanBZ?: Loose
  ChuangWeiHao?: Loose
  BingRenXM?: string | null
  BingRenID?: Loose
  JiuZhenKH?: Loose
}

export interface ExamCriticalValue extends ExamAlarm, Confirmable {
  BaoGaoSJT?: ServerDateText | null
  ShenQingKS?: string | null
  SuoJian?: Loose
  ZhenDuanJG?: Loose
  QueRenYJ?: Loose
  QueRenRXM?: string | null
}

/** A push that the hospital has sent about a critical value. */
export interface CriticalValueNotice extends LabAlarm {
  TuiSongSJ?: ServerDateText | null
  /** 1 or nothing: lab, 2: exam. */
  YeWuLX?: Loose
  JianChaID?: Loose
}
