import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

/** A note of the hospital's record system. */
export interface ProgressNoteItem {
  BingChengJLID: Loose
  /** "MM-dd HH:mm" */
  BingChengJLSJ?: string | null
  BingChengMC?: string | null
  /** "BCJL" progress note, "BLJL" case record, or neither. */
  LeiXing?: string | null
}

/** Hospital 7003 answers its notes in groups. */
export interface ProgressNoteGroup {
  MingCheng?: string | null
  BingChengList?: ProgressNoteItem[] | null
}

export interface ProgressNoteContent {
  /** HTML. */
  BingChengJLNR?: Loose
}

/** What a doctor has written or dictated on the phone. */
export interface CaseNote {
  /** "0" when a new note is saved. */
  ID: Loose
  BingRenID: Loose
  BingRenXM: string
  BingAnHao: Loose
  KeShiMC: string
  ChuangWeiHao: Loose
  /** Category of the note. */
  BingLiBT: Loose
  /** HTML or plain text, by where the note was written. */
  BingLiNR: Loose
  ChuangJianSJ?: ServerDateText
}

export interface CaseNoteCategory {
  LeiXingMC: string
  LeiXingDM: Loose
}

export interface PatientRemark {
  ID: Loose
  BeiZhuSJ?: ServerDateText | null
  BeiZhu: Loose
  BeiZhuFJs?: RemarkAttachment[] | null
}

export interface RemarkAttachment {
  /** 1 photo, 2 voice. */
  LeiXing: Loose
  /** Where the service keeps the file; also its id. */
  WenJianLJ: string
  /** Length of a voice clip: "m:ss". */
  ShiChang?: Loose
  /** The local path on the phone that uploaded it. */
  wjlj?: string
}
