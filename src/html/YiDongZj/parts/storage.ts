import type { ServiceValue } from '@/script/serviceValue'
import type { UsageCodeRow } from '@/script/rows/visit'

declare module '@/shell/storage' {
  interface StoredValues {
    /** "1": the queues open with the online one. */
    ydzj_gowhere: ServiceValue
    ydzj_wlpy_choosetype: string
    /** How a drug can be given, by kind of prescription. */
    [routes: `ydzj_OldGetGeiYaoFS_Param${string}_${string}`]: UsageCodeRow[] | ''
    /** How often a drug can be given. */
    ydzj_OldPinLv_Param: UsageCodeRow[] | ''
  }
}
