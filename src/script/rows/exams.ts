import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

export interface ExamReportRow {
  JianChaID: ServiceValue
  XiangMuMC?: string | null
  /** Year and "MM-dd" of the day when the patient was sent. */
  SongJianNF: ServiceValue
  SongJianRQ?: string | null
  BaoGaoRQ?: ServerDateText | null
}

export interface ExamReport {
  JianChaID?: ServiceValue
  XiangMuMC?: string | null
  SongJianRQ?: ServerDateText | null
  BaoGaoRQ?: ServerDateText | null
  /** Findings and conclusion: text with line breaks, at some hospitals HTML. */
  JianChaSJ?: ServiceValue
  JianChaJG?: ServiceValue
  /** Accession number of the images. */
  FangWenHao?: ServiceValue
  /** The address of the images, if the report itself has one. */
  PacsUrl?: string | null
  /** Id of the film in the film viewer. */
  PacsWenJian?: ServiceValue
}

/** How a hospital's images are reached: its parameter 云影像地址. Never show or log the keys. */
export interface ImagingSettings {
  /** The signed service, or the template of a viewer's address. */
  url?: string
  funtype?: string
  key?: string

  /** The service that returns a viewer's address in exchange for a token. */
  pacsUrl?: string
  tokenUrl?: string
  clientId?: string
  clientSecret?: string

  /** The cloud service: where images are requested, and where the app then polls until they are ready. */
  zhunBeiDZ?: string
  yunYingXiangUrl?: string
  providerId?: string
  providerKey?: string
  hospitalId?: string
}
