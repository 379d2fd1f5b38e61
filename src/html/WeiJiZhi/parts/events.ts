import type { ListParams } from './kinds'

declare module '@/shell/events' {
  interface EventPayloads {
    SetJianYanWJZNum: CriticalCount
    SetJianChaWJZNum: CriticalCount
    refreshJianYanWJZLSList: Record<string, never>
    refreshJianChaWJZLSList: Record<string, never>
  }
}

/** How many values a list has loaded, and which list. */
interface CriticalCount {
  lx: ListParams['LeiXing']
  num: number
}
