import type { ServiceValue } from '../serviceValue'
import type { ServerDateText } from './envelope'

export interface TreatmentRow {
  /** Id of the treatment's record. */
  zxjlid: ServiceValue
  bgrq?: ServerDateText | null
  xmmc?: string | null
}

export interface TreatmentResult extends Partial<Pick<TreatmentRow, 'zxjlid' | 'bgrq'>> {
  /** The therapist. */
  zlysxm?: string | null
  zljg?: ServiceValue
}

/** An assessment scale that was filled in. */
export interface ScaleRow {
  XH: ServiceValue
  wanchengsj?: ServerDateText | null
  liangbiaomc?: string | null
}

export interface ScaleResult extends Pick<ScaleRow, 'wanchengsj'> {
  ceyanjg?: ServiceValue
  /** Guidance. */
  zhidaoyj?: ServiceValue
}
