import type { FollowedPatientRow } from '@/script/rows/followUp'

declare module '@/shell/events' {
  interface EventPayloads {
    UpdateHZTZList: { SuiFangZT: 0 }
    /** The user has changed the switch 全选. */
    AllSelected: { Checked: boolean }
    /** Whether all patients shown are ticked. */
    UpdateAllChecked: { Checked: boolean }
    UpdateSelectedLXR: { idArr: string[]; HuanZheArr: FollowedPatientRow[] }
  }
}
