import type { ServiceValue } from '../serviceValue'

/** An application to use patients' data outside the hospital. */
export interface DataUseApplication {
  ShuJuSPID: string
  ShenQingRGH: string
  ShenQingRXM: string
  /** "yyyy-MM-dd" */
  ShenQingRQ: string
  ShenPiNR: string
  ShenPiLB?: string
  /** "0" or '' waiting, "1" approved, "2" refused. */
  ShenPiZT?: ServiceValue
  ShenPiYJ: string
  ShenPiRGH: string
  ShenPiRXM: string
}
