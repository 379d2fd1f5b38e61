import type { ServiceValue } from '../serviceValue'

export type InboxStatus = '待办' | '已办' | '发起'

export interface WorkflowListRow {
  LiuChengID: ServiceValue
  LiuChengMC: string | null
  /** Name of the current step. */
  DangQianBZMC: string | null
  /** Title of the incoming document. */
  LaiWenBT: string | null
  FaQiKS: string | null
  FaQiRen: string | null
  FaQiSJ: string | null
  DangQianHDID: ServiceValue
  /** Number of attachments. */
  FuJianSL: ServiceValue
  /** Number of workflows in this state, on all pages. */
  ShuLiang: ServiceValue
}

export type FormFieldValue = ServiceValue | boolean

/** A form field of a running workflow. It is sent back whole, also with keys that are not named here. */
export interface RunningFormField {
  NAME: string
  Value?: FormFieldValue
  /** 0: required. */
  WEIKONG?: ServiceValue
  /** 1 text or choice, 2 tick box, 4 date. */
  LX?: ServiceValue
  /** 4 choice or tick box, 9 sign-off. */
  SX?: ServiceValue
  /** 0: the present handler fills it. */
  ZDPB?: ServiceValue
  /** Maximum number of characters. */
  CD?: ServiceValue
  /** "同意^1/不同意^2" */
  QZFW?: string | null
}

export interface StartFormField {
  LIEMINGC: string
  Value?: ServiceValue
  /** 0: required. */
  WEIKONG?: ServiceValue
  /** 4: date. */
  LEIXING?: ServiceValue
  /** 4: choice. */
  SHUXING?: ServiceValue
  /** 0 single, 1 multiple choice. */
  SHUXINGQF?: ServiceValue
  QUZHIFW?: string | null
  CHANGDU?: ServiceValue
  /** 1: starts empty. */
  ZHUJIAN?: ServiceValue
}

/** A list as JSON text: of fields, or of attachments. */
export interface WorkflowContent {
  LiuChengNR?: string | null
}

export interface WorkflowAttachment {
  WenJianM: ServiceValue
  WenJianLJ: string
}

export interface WorkflowHistoryEntry {
  ChuLiLSBZMC: string | null
  ShenPiRen: string | null
  ShenPiRKS: string | null
  ShenPiSJ: string | null
  /** "--" while the step is pending, "同意", "不同意" or another text. */
  ChuLiZT: string | null
  ChuLiYJ: ServiceValue
}

interface NextWorkflowStep {
  XiaYiBMC: string | null
  XiaYiBID: ServiceValue
  /** Who may handle the step: "prefix:name,department", joined by "||". */
  CanYuZhe?: string | null
}

export interface WorkflowStepOptions extends NextWorkflowStep {
  RenWuID: ServiceValue
  /** Return to the previous step. */
  ShangYiBMC: string | null
  ShangYiBID: ServiceValue
  /** Return to the initiator. */
  BoHuiFQRMC: string | null
  BoHuiFQRID: ServiceValue
}

export interface StartStepRecord extends NextWorkflowStep {
  TiaoZhuanBZID: ServiceValue
  TiaoZhuanMC: string | null
  /** Steps to jump to: "name,id", joined by "||". */
  TiaoZhuanBZ: string | null
}

export interface WorkflowCategory {
  LeiXingID: ServiceValue
  LeiXingMC: string
}

export interface StartableProcess {
  LiuChengID: ServiceValue
  LiuChengMC: string
}

export interface OfficialDocumentRow {
  SQID: ServiceValue
  MC: string | null
  XM: string | null
  FQSJ: string | null
}

export interface OfficialDocument {
  BiaoTi: string | null
  /** HTML. */
  NeiRong: string | null
  XM: string | null
  /** `SPYJ` 1: agreed. */
  SpList: { SPYJ: ServiceValue; SPNR: ServiceValue; SPSJ: string | null }[] | null
}

export interface OfficialAttachment {
  ZhenShiM: ServiceValue
  WenJianL: string
}
