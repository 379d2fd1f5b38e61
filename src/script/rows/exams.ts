import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

/** A report in the list of a patient's exams. */
export interface ExamReportRow {
  JianChaID: Loose
  XiangMuMC?: string | null
  /** Year and "MM-dd" in which the patient was sent. */
  SongJianNF: Loose
  SongJianRQ?: string | null
  BaoGaoRQ?: ServerDateText | null
}

/** The report of one exam. */
export interface ExamReport {
  JianChaID?: Loose
  XiangMuMC?: string | null
  SongJianRQ?: ServerDateText | null
  BaoGaoRQ?: ServerDateText | null
  /** Findings and conclusion: text with line breaks, at some hospitals markup. */
  JianChaSJ?: Loose
  JianChaJG?: Loose
  /** Accession number of the images. */
  FangWenHao?: Loose
  /** Where the images are shown, if the report itself knows. */
  PacsUrl?: string | null
  /** Id of the film in the film viewer. */
  PacsWenJian?: Loose
}

/** How a hospital's images are reached: its parameter 云影像地址. Never show or log the keys. */
export interface ImagingSettings {
  /** The signed service, or the template of a viewer's address. */
  url?: string
  funtype?: string
  key?: string

  /** The service that tells a viewer's address to whoever brings a token. */
  pacsUrl?: string
  tokenUrl?: string
  clientId?: string
  clientSecret?: string

  /** The cloud service: where images are ordered, and where it tells that they are ready. */
  zhunBeiDZ?: string
  yunYingXiangUrl?: string
  providerId?: string
  providerKey?: string
  hospitalId?: string
}
