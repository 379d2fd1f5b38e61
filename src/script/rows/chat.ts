import type { ConversationType } from '../../shell/chatTypes'
import type { ServiceValue } from '../serviceValue'
import type { ListedPatient } from './patientLists'
import type { OptionalFields } from './visit'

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
  userName?: ServiceValue
  sendName?: ServiceValue
  /** What a card shares: a case or a consultation. */
  type?: '病历' | '会诊'
  huizhenID?: ServiceValue
  bingRenID?: ServiceValue
  yingErID?: ServiceValue
  bingRenXM?: ServiceValue
  ChuangHao?: ServiceValue
  /** The last day on which others may open the case, "yyyy-MM-dd". */
  youXiaoRQ?: ServiceValue
  yueDuRID?: ServiceValue
}

/** The person behind a chat id. */
export interface ChatUser {
  YongHuID: ServiceValue
  YongHuMing: ServiceValue
  YongHuTX: ServiceValue
  ZhiGongGH?: ServiceValue
  ShouJiHao?: ServiceValue
}

/** A new member of a chat, with fields of the chat's consultation if there is one. */
export interface NewChatMember
  extends
    ChatUser,
    OptionalFields<'HuiZhenSQDID' | 'YongHuGH' | 'YongHuXM' | 'ChuangJianRID' | 'ChuangJianRen'> {}

/** The patient whom a chat is about: a row of the ward list, or a consultation's form. */
export interface ChatPatient extends ListedPatient {
  BingRenNL?: ServiceValue
}

/** Fields that both kinds of consultation requests have. */
export interface ConsultationFields {
  ChuangJianRID: ServiceValue
  ChuangJianRen: ServiceValue
  ChuangJianSJ: ServiceValue
  JieShouRen?: ServiceValue
  BingRenXM: ServiceValue
  BingRenXB: ServiceValue
  BingRenNL: ServiceValue
  BingRenCH?: ServiceValue
  BingRenBAH: ServiceValue
  BingRenRYRQ: ServiceValue
  BingRenZYID: ServiceValue
  BingQingZY: ServiceValue
  LinChuangZD: ServiceValue
  YaoQiuMD: ServiceValue
  HuiZhenYQRQ: ServiceValue
}

/** A consultation that is held in a discussion. */
export interface ConsultationRecord extends ConsultationFields {
  HuiZhenSQDID: ServiceValue
  /** Id of the discussion. */
  HuiHuaID: ServiceValue
  /** 0 ongoing, 1 finished, 2 cancelled. */
  HuiZhenZT: ServiceValue
  /** 1: begun in the hospital's desktop system, without a discussion. */
  LaiYuanBZ: ServiceValue
}

export interface ConsultationOpinion {
  YongHuXM: ServiceValue
  JiLuSJ: ServiceValue
  /** HTML; null until an opinion is saved. */
  HuiZhenYJ: ServiceValue
}

/** A plain consultation request, which another doctor accepts. */
export interface ConsultationRequest extends ConsultationFields {
  HuiZhenID: ServiceValue
  BiaoTi: ServiceValue
  /** null while nobody has accepted. */
  JieShouRID: ServiceValue
}
