import type { ServiceValue } from '../serviceValue'
import type { RegistryPatient } from './registry'

export interface PatientTag {
  BiaoQianID: ServiceValue
  BiaoQianMC: ServiceValue
}

/** One of a doctor's own patients. */
export interface FollowedPatientRow extends RegistryPatient {
  /** 1: in hospital now. */
  ZhuYuanBZ?: ServiceValue
  BiaoQianList?: PatientTag[] | null
  LianXiRSJHM?: ServiceValue
}

export interface PatientRegistration {
  KESHIMC: ServiceValue
  GUAHAOSJ: ServiceValue
  /** 1: seen. */
  JiuZhenZT: ServiceValue
  BINGRENXM: ServiceValue
  BINGRENNL: ServiceValue
  BINGRENXB: ServiceValue
  JIUZHENRQ: ServiceValue
  JIUZHENSJD: ServiceValue
}

export interface PatientVisit {
  JiuZhenID: ServiceValue
  JiuZhenKH: ServiceValue
  JiuZhenSJ: ServiceValue
  JiuZhenKS: ServiceValue
  BingRenXM?: ServiceValue
  ZhuZhenDuan: ServiceValue
  /** 1: an emergency. */
  MenJiZhenBZ: ServiceValue
  ZhuanJiaBZ: ServiceValue
}

export interface PatientStay {
  BingRenZYID: ServiceValue
  BingRenXM: ServiceValue
  BingQuMC: ServiceValue
  ChuangHao: ServiceValue
  RuYuanZD: ServiceValue
  RuYuanRQ: ServiceValue
  /** 0: still in hospital; may be empty. */
  ChuYuanBZ: ServiceValue
}

export interface FollowUpPlanRow {
  ID: ServiceValue
  BingRenXM: ServiceValue
  SuiFangRQ: ServiceValue
  /** "门诊" or "住院". */
  SuiFangLB: ServiceValue
  /** "电话" or "其他". */
  SuiFangFS: ServiceValue
  ZhiXingSJ: ServiceValue
  ZhiGongXM: ServiceValue
  SuiFangNR: ServiceValue
}

export interface PatientNoticeRow {
  BingRenXM: ServiceValue
  BingRenNL: ServiceValue
  BingRenXB: ServiceValue
  ChuangJianSJ: ServiceValue
  TiXingNR: ServiceValue
}

export interface NoticeRecipient {
  BingRenID: ServiceValue
  BingRenXM: ServiceValue
  BingRenXB: ServiceValue
  BingRenNL: ServiceValue
  ShouJiHao: ServiceValue
}
