import type { Loose } from '../loose'
import type { RegistryPatient } from './registry'

export interface PatientTag {
  BiaoQianID: Loose
  BiaoQianMC: Loose
}

/** One of a doctor's own patients. */
export interface FollowedPatientRow extends RegistryPatient {
  /** 1: in hospital now. */
  ZhuYuanBZ?: Loose
  BiaoQianList?: PatientTag[] | null
  LianXiRSJHM?: Loose
}

export interface PatientRegistration {
  KESHIMC: Loose
  GUAHAOSJ: Loose
  /** 1: seen. */
  JiuZhenZT: Loose
  BINGRENXM: Loose
  BINGRENNL: Loose
  BINGRENXB: Loose
  JIUZHENRQ: Loose
  JIUZHENSJD: Loose
}

export interface PatientVisit {
  JiuZhenID: Loose
  JiuZhenKH: Loose
  JiuZhenSJ: Loose
  JiuZhenKS: Loose
  ZhuZhenDuan: Loose
  /** 1: an emergency. */
  MenJiZhenBZ: Loose
  ZhuanJiaBZ: Loose
}

export interface PatientStay {
  BingRenZYID: Loose
  BingRenXM: Loose
  BingQuMC: Loose
  ChuangHao: Loose
  RuYuanZD: Loose
  RuYuanRQ: Loose
  /** 0: still in hospital. */
  ChuYuanBZ: Loose
}

export interface FollowUpPlanRow {
  ID: Loose
  BingRenXM: Loose
  SuiFangRQ: Loose
  /** "门诊" or "住院". */
  SuiFangLB: Loose
  /** "电话" or "其他". */
  SuiFangFS: Loose
  ZhiXingSJ: Loose
  ZhiGongXM: Loose
  SuiFangNR: Loose
}

export interface PatientNoticeRow {
  BingRenXM: Loose
  BingRenNL: Loose
  BingRenXB: Loose
  ChuangJianSJ: Loose
  TiXingNR: Loose
}

export interface NoticeRecipient {
  BingRenID: Loose
  BingRenXM: Loose
  BingRenXB: Loose
  BingRenNL: Loose
  ShouJiHao: Loose
}
