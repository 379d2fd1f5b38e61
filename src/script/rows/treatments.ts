import type { Loose } from '../loose'
import type { ServerDateText } from './envelope'

export interface TreatmentRow {
  /** Id of the treatment's record. */
  zxjlid: Loose
  bgrq?: ServerDateText | null
  xmmc?: string | null
}

export interface TreatmentResult extends Partial<Pick<TreatmentRow, 'zxjlid' | 'bgrq'>> {
  /** The therapist. */
  zlysxm?: string | null
  zljg?: Loose
}

/** An assessment scale that was filled in. */
export interface ScaleRow {
  XH: Loose
  wanchengsj?: ServerDateText | null
  liangbiaomc?: string | null
}

export interface ScaleResult extends Pick<ScaleRow, 'wanchengsj'> {
  ceyanjg?: Loose
  /** Guidance. */
  zhidaoyj?: Loose
}
