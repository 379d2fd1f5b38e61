import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

/** A note of the hospital's record system. */
export interface ProgressNoteItem {
  BingChengJLID: ServiceValue
  /** "MM-dd HH:mm" */
  BingChengJLSJ?: string | null
  BingChengMC?: string | null
  /** "BCJL" progress note, "BLJL" case record, or another kind. */
  LeiXing?: string | null
}

/** Hospital 7003 answers its notes in groups. */
export interface ProgressNoteGroup {
  MingCheng?: string | null
  BingChengList?: ProgressNoteItem[] | null
}

export interface ProgressNoteContent {
  /** HTML. */
  BingChengJLNR?: ServiceValue
}

/** What a doctor has written or dictated on the phone. */
export interface CaseNote {
  /** "0" when a new note is saved. */
  ID: ServiceValue
  BingRenID: ServiceValue
  BingRenXM: string
  BingAnHao: ServiceValue
  KeShiMC: string
  ChuangWeiHao: ServiceValue
  /** Category of the note. */
  BingLiBT: ServiceValue
  /** HTML or plain text, by where the note was written. */
  BingLiNR: ServiceValue
  ChuangJianSJ?: ServerDateText
}

export interface CaseNoteCategory {
  LeiXingMC: string
  LeiXingDM: ServiceValue
}

export interface PatientRemark {
  ID: ServiceValue
  BeiZhuSJ?: ServerDateText | null
  BeiZhu: ServiceValue
  BeiZhuFJs?: RemarkAttachment[] | null
}

export interface RemarkAttachment {
  /** 1 photo, 2 voice. */
  LeiXing: ServiceValue
  /** Where the service keeps the file; also its id. */
  WenJianLJ: string
  /** Length of a voice clip: "m:ss". */
  ShiChang?: ServiceValue
  /** The local path on the phone that uploaded it. */
  wjlj?: string
}
