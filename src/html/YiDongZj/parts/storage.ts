import type { Loose } from '@/script/loose'
import type { CodedRow } from '@/script/rows/visit'

declare module '@/shell/storage' {
  interface Stored {
    /** "1": the queues open with the online one. */
    ydzj_gowhere: Loose
    ydzj_wlpy_choosetype: string
    /** How a drug can be given, by kind of prescription. */
    [routes: `ydzj_OldGetGeiYaoFS_Param${string}_${string}`]: CodedRow[] | ''
    /** How often a drug can be given. */
    ydzj_OldPinLv_Param: CodedRow[] | ''
  }
}
