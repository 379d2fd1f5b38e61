import type { Loose } from '@/script/loose'

declare module '@/shell/events' {
  interface Events {
    showSeacherBingRen: { key: string }
    chooseBingRen: { BingRenID: Loose; BingRenXM: Loose }
    UpdateSFJHJL: { key: string }
    /** Plans in this state have changed: 0 open, 1 with a record, 2 expired. */
    UpdateSFJH: { SuiFangZT: number }
    UpdateSFJL: { SuiFangZT: number }
  }
}
