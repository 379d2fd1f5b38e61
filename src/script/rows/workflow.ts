import type { Loose } from '../loose'

export type InboxStatus = '待办' | '已办' | '发起'

export interface WorkflowListRow {
  LiuChengID: Loose
  LiuChengMC: string | null
  /** Name of the current step. */
  DangQianBZMC: string | null
  /** Title of the incoming document. */
  LaiWenBT: string | null
  FaQiKS: string | null
  FaQiRen: string | null
  FaQiSJ: string | null
  DangQianHDID: Loose
  /** Number of attachments. */
  FuJianSL: Loose
  /** Number of workflows in this state, on all pages. */
  ShuLiang: Loose
}

export type FieldValue = Loose | boolean

/** A form field of a running workflow. It is sent back whole, also with keys that are not named here. */
export interface RunningFormField {
  NAME: string
  Value?: FieldValue
  /** 0: required. */
  WEIKONG?: Loose
  /** 1 text or choice, 2 tick box, 4 date. */
  LX?: Loose
  /** 4 choice or tick box, 9 sign-off. */
  SX?: Loose
  /** 0: the present handler fills it. */
  ZDPB?: Loose
  /** Maximum number of characters. */
  CD?: Loose
  /** "同意^1/不同意^2" */
  QZFW?: string | null
}

export interface StartFormField {
  LIEMINGC: string
  Value?: Loose
  /** 0: required. */
  WEIKONG?: Loose
  /** 4: date. */
  LEIXING?: Loose
  /** 4: choice. */
  SHUXING?: Loose
  /** 0 single, 1 multiple choice. */
  SHUXINGQF?: Loose
  QUZHIFW?: string | null
  CHANGDU?: Loose
  /** 1: starts empty. */
  ZHUJIAN?: Loose
}

/** A list as JSON text: of fields, or of attachments. */
export interface WorkflowContent {
  LiuChengNR?: string | null
}

export interface WorkflowAttachment {
  WenJianM: Loose
  WenJianLJ: string
}

export interface WorkflowHistoryEntry {
  ChuLiLSBZMC: string | null
  ShenPiRen: string | null
  ShenPiRKS: string | null
  ShenPiSJ: string | null
  /** "--" while the step is pending, "同意", "不同意" or another text. */
  ChuLiZT: string | null
  ChuLiYJ: Loose
}

interface NextStep {
  XiaYiBMC: string | null
  XiaYiBID: Loose
  /** Who may handle the step: "prefix:name,department", joined by "||". */
  CanYuZhe?: string | null
}

export interface WorkflowStepOptions extends NextStep {
  RenWuID: Loose
  /** Return to the previous step. */
  ShangYiBMC: string | null
  ShangYiBID: Loose
  /** Return to the initiator. */
  BoHuiFQRMC: string | null
  BoHuiFQRID: Loose
}

export interface StartStepRecord extends NextStep {
  TiaoZhuanBZID: Loose
  TiaoZhuanMC: string | null
  /** Steps to jump to: "name,id", joined by "||". */
  TiaoZhuanBZ: string | null
}

export interface WorkflowCategory {
  LeiXingID: Loose
  LeiXingMC: string
}

export interface StartableProcess {
  LiuChengID: Loose
  LiuChengMC: string
}

export interface OfficialDocumentRow {
  SQID: Loose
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
  SpList: { SPYJ: Loose; SPNR: Loose; SPSJ: string | null }[] | null
}

export interface OfficialAttachment {
  ZhenShiM: Loose
  WenJianL: string
}
