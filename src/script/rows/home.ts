import type { ServiceValue } from '../serviceValue'

export type ModuleCategory = '日常业务' | '临床服务' | '知识库' | 'OA办公' | '运营分析' | '医联体'

/** A module as the service lists it. */
export interface ModuleRecord {
  MoKuaiMC: string
  /** A web address, a page path ("html/Patient/MenZhenBR_win.html"), or the bare name of a page in MyCustom. */
  MoKuaiDZ: string
  /** Code such as "N01". */
  MoKuaiBM: string
  /** Classes of its icon: glyph and colour. */
  TuPianYS: string | null
  /** "1": enabled. */
  QiYongBZ: ServiceValue
  FenLei: ModuleCategory
}

/** A module that a hospital has had made for itself. */
export interface CustomModule {
  MoKuaiMC: string
  /** Address of its icon. */
  MoKuaiTP?: string
  MoKuaiDZ: string
  /** 0: not in use. */
  QiYongBZ: ServiceValue
  /** Kind of address. 1: a page of the app, 2: an action that answers HTML, 3: a web page. */
  FangWenFS: ServiceValue
}

/** A card of the message flow. */
export interface FlowMessageRecord {
  /** Kind of message. */
  XiaoXiLB: string
  /** Classes of its icon. */
  TuPian: string
  XiaoXiBT: string
  ShiJian: string
  LaiYuan: string | null
  XiaoXiNR: ServiceValue
  AnNiuList: FlowButtonRecord[] | null
}

export interface FlowButtonRecord {
  /** Page to open. */
  AnNiuLJ: string | null
  /** JSON text of its parameters. */
  AnNiuCS: string | null
  AnNiuMC: string
}

export interface BannerRecord {
  /** Id of the news that the picture opens; '' for none. */
  NeiRongID: ServiceValue
  LunBoTPDZ: string | null
}

/** Kinds of pushes, from the field `新消息模块` of their extra data. */
export type PushKind =
  | '医学资讯'
  | '院内资讯'
  | '典型病例'
  | '医联体资讯'
  | '注册审核推送'
  | '新邮件推送'
  | '新审批推送'
  | '抗生素审批'
  | '移动签名'
  | '危机值推送'
  | '危急值推送'
  | '检查危机值推送'
  | '检查危急值推送'
  | '血糖危急值'
  | '意见反馈'
  | '意见反馈回复信息'
  | '新诊间咨询推送'
  | '新诊间图文咨询推送'
  | '门诊聊天信息'
  | '新诊间复诊配药推送'
  | '咨询问诊申请'
  | '咨询问诊消息回复'
  | '患者问诊消息'
