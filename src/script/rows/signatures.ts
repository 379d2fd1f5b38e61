import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

/** A document that waits for the user's signature or has it. Signing sends all its fields back. */
export interface SignatureItem {
  ID: ServiceValue
  /** Title of the document. */
  QianMingTS: string | null
  /** 1: a progress note, whose id is `YeWuID`. */
  QianMingLX: ServiceValue
  QianMingLXMC: string | null
  /** 1 waiting, 2 signed. */
  QianMingZT: ServiceValue
  /** Signer. 1: the user in person. */
  QianMingRLX: ServiceValue
  TongBuSJ: ServerDateText | null
  TongBuRXM: string | null
  TuiSongSJ: ServerDateText | null
  QianMingSJ: ServerDateText | null
  QianMingRXM: string | null
  QianMingRID: ServiceValue
  /** Id of the certificate. */
  QianMingZSID: ServiceValue
  /** The certificate itself, in Base64. */
  ZhengShuID: string | null
  /** The signature. */
  QianMingJG: string | null
  /** The text that is signed. */
  YuanWenSJ: ServiceValue
  /** Visit card of an outpatient, record number of an inpatient. */
  BingRenID: ServiceValue
  BingRenXM: string | null
  /** 1 outpatient, 2 inpatient. */
  JiuZhenLX: ServiceValue
  YeWuID: ServiceValue
}

export interface SignatureListAnswer {
  QianMingShu: ServiceValue
  QianMingList: SignatureItem[] | null
}

/** A certificate that the authority holds for the user. */
export interface ServerCertificate {
  certSubjectId: string
  signCertBase64: string
}

export interface CertificateDetails {
  XingMing: string | null
  IDCard: ServiceValue
  WeiYiXiang: ServiceValue
  ZhengShuJG: string | null
  GuoQiSJ: string | null
}
