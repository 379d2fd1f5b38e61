import type { FollowedPatientRow } from '@/script/rows/followUp'

declare module '@/shell/storage' {
  interface StoredValues {
    SelectedIDList: string[]
    SelectedHuanZheList: FollowedPatientRow[]
    /** Text of a notice that hasn't been sent. */
    TiXingNR: string
  }
}
