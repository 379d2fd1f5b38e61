import type { ServiceValue } from '@/script/serviceValue'

declare module '@/shell/events' {
  interface EventPayloads {
    showSeacherBingRen: { key: string }
    chooseBingRen: { BingRenID: ServiceValue; BingRenXM: ServiceValue }
    /** The name typed in the search field. */
    UpdateSFJHJL: { key: string }
    // Plans or their records have changed. `SuiFangZT` is the state whose list reloads: 0 open, 1 with a record,
    // 2 expired.
    UpdateSFJH: { SuiFangZT: number }
    UpdateSFJL: { SuiFangZT: number }
  }
}
