import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

/** A document that waits for the user's signature or has it. Signing sends all its fields back. */
export interface SignatureItem {
  ID: Loose
  /** Title of the document. */
  QianMingTS: string | null
  /** 1: a progress note, whose id is `YeWuID`. */
  QianMingLX: Loose
  QianMingLXMC: string | null
  /** 1 waiting, 2 signed. */
  QianMingZT: Loose
  /** Signer. 1: the user in person. */
  QianMingRLX: Loose
  TongBuSJ: ServerDateText | null
  TongBuRXM: string | null
  TuiSongSJ: ServerDateText | null
  QianMingSJ: ServerDateText | null
  QianMingRXM: string | null
  QianMingRID: Loose
  /** Id of the certificate. */
  QianMingZSID: Loose
  /** The certificate itself, in Base64. */
  ZhengShuID: string | null
  /** The signature. */
  QianMingJG: string | null
  /** The text that is signed. */
  YuanWenSJ: Loose
  /** Visit card of an outpatient, record number of an inpatient. */
  BingRenID: Loose
  BingRenXM: string | null
  /** 1 outpatient, 2 inpatient. */
  JiuZhenLX: Loose
  YeWuID: Loose
}

export interface SignaturePage {
  QianMingShu: Loose
  QianMingList: SignatureItem[] | null
}

/** A certificate that the authority holds for the user. */
export interface HeldCertificate {
  certSubjectId: string
  signCertBase64: string
}

export interface CertificateDetails {
  XingMing: string | null
  IDCard: Loose
  WeiYiXiang: Loose
  ZhengShuJG: string | null
  GuoQiSJ: string | null
}
