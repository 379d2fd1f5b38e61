import type { Loose } from '../loose'

/** Inbox, sent, drafts, deleted. */
export type MailBox = 'sj' | 'fj' | 'cg' | 'sc'

export interface MailListRow {
  YouJianID: Loose
  FaJianRen: Loose
  /** Names of all recipients. */
  ShouJianRen: Loose
  FaSongSJ: Loose
  /** The subject. */
  YouJianZT: Loose
  /** 1: there are attachments. */
  YouWuFJ: Loose
  /** "secret" for a payroll statement. */
  ShiFouGZ: Loose
}

export interface MailContent {
  FaJianRenXM: Loose
  ShouJianRXM: Loose
  YouJianZT: Loose
  FaSongSJ: Loose
  /** HTML, or the text that a colleague typed. */
  YouJianNR: Loose
  YouJianNRFJList?: { FuJianDZ: Loose; FuJianMC: Loose; FuJianURL: Loose }[] | null
}
