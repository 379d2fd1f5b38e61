import type { Loose } from '@/script/loose'
import type { CodedRow } from '@/script/rows/visit'

declare module '@/shell/storage' {
  interface Stored {
    /** "1": the queues open with the online one. */
    ydzj_gowhere: Loose
    ydzj_wlpy_choosetype: string
    /** Routes, by kind of prescription. */
    [routes: `ydzj_OldGetGeiYaoFS_Param${string}_${string}`]: CodedRow[] | ''
    /** Frequencies. */
    ydzj_OldPinLv_Param: CodedRow[] | ''
  }
}
