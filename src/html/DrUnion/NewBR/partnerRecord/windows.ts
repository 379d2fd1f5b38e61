import type { WindowRow } from '@/kit/pageWindow'
import { examWindow } from '@/kit/record/examWindow'

export default {
  'html/DrUnion/NewBR/BingRenJCBGMXContainer': pageParam =>
    examWindow('BingRenJCBGMX')({ ...pageParam, jianChaMc: '检查报告明细' }),
  'html/DrUnion/NewBR/BingRenZYMXJCInfoContainer': examWindow('BingRenZYMXJCInfo')
} satisfies Record<string, WindowRow>
