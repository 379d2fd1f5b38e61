import type { ConversationType } from '../../shell/chatTypes'
import type { Loose } from '../loose'
import type { ListedPatient } from './patientLists'
import type { Fields } from './visit'

/** The page parameter `conversation` of chats and their information pages. */
export interface ConversationRef {
  /** Id of the discussion or of the other person: hospital, "_" and staff number. */
  ID: string
  userName: string
  /** Only set when opened from the list of conversations. */
  converType?: ConversationType
  isTop?: boolean
}

/** What the JSON text in a message's `extra` holds. */
export interface ChatMessageExtra {
  /** The name of the conversation on the sender's side. */
  userName?: Loose
  sendName?: Loose
  /** What a card shares: a case or a consultation. */
  type?: '病历' | '会诊'
  huizhenID?: Loose
  bingRenID?: Loose
  yingErID?: Loose
  bingRenXM?: Loose
  ChuangHao?: Loose
  /** The last day on which others may open the case, "yyyy-MM-dd". */
  youXiaoRQ?: Loose
  yueDuRID?: Loose
}

/** The person behind a chat id. */
export interface ChatUser {
  YongHuID: Loose
  YongHuMing: Loose
  YongHuTX: Loose
  ZhiGongGH?: Loose
  ShouJiHao?: Loose
}

/** A new member of a chat, with fields of the chat's consultation if there is one. */
export interface NewMember
  extends ChatUser, Fields<'HuiZhenSQDID' | 'YongHuGH' | 'YongHuXM' | 'ChuangJianRID' | 'ChuangJianRen'> {}

/** The patient whom a chat is about: a row of the ward list, or a consultation's form. */
export interface ChatPatient extends ListedPatient {
  BingRenNL?: Loose
}

/** Fields that both kinds of consultation requests have. */
export interface ConsultationFields {
  ChuangJianRID: Loose
  ChuangJianRen: Loose
  ChuangJianSJ: Loose
  JieShouRen?: Loose
  BingRenXM: Loose
  BingRenXB: Loose
  BingRenNL: Loose
  BingRenCH?: Loose
  BingRenBAH: Loose
  BingRenRYRQ: Loose
  BingRenZYID: Loose
  BingQingZY: Loose
  LinChuangZD: Loose
  YaoQiuMD: Loose
  HuiZhenYQRQ: Loose
}

/** A consultation that is held in a discussion. */
export interface ConsultationRecord extends ConsultationFields {
  HuiZhenSQDID: Loose
  /** Id of the discussion. */
  HuiHuaID: Loose
  /** 0 ongoing, 1 finished, 2 cancelled. */
  HuiZhenZT: Loose
  /** 1: begun in the hospital's desktop system, without a discussion. */
  LaiYuanBZ: Loose
}

export interface ConsultationOpinion {
  YongHuXM: Loose
  JiLuSJ: Loose
  /** HTML; null until an opinion is saved. */
  HuiZhenYJ: Loose
}

/** A plain consultation request, which another doctor accepts. */
export interface ConsultationRequest extends ConsultationFields {
  HuiZhenID: Loose
  BiaoTi: Loose
  /** null while nobody has accepted. */
  JieShouRID: Loose
}
