import type { ServiceValue } from '../serviceValue'

/** Inbox, sent, drafts, deleted. */
export type MailFolder = 'sj' | 'fj' | 'cg' | 'sc'

export interface MailListRow {
  YouJianID: ServiceValue
  FaJianRen: ServiceValue
  /** Names of all recipients. */
  ShouJianRen: ServiceValue
  FaSongSJ: ServiceValue
  /** The subject. */
  YouJianZT: ServiceValue
  /** 1: there are attachments. */
  YouWuFJ: ServiceValue
  /** "secret" for a payroll statement. */
  ShiFouGZ: ServiceValue
}

export interface MailContent {
  FaJianRenXM: ServiceValue
  ShouJianRXM: ServiceValue
  YouJianZT: ServiceValue
  FaSongSJ: ServiceValue
  /** HTML, or the text that a colleague typed. */
  YouJianNR: ServiceValue
  YouJianNRFJList?: { FuJianDZ: ServiceValue; FuJianMC: ServiceValue; FuJianURL: ServiceValue }[] | null
}
