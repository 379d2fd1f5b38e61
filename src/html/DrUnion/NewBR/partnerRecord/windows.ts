import type { SharedPage, WindowRow } from '@/kit/windows/pageWindow'
import { examWindow } from '@/kit/record/examWindow'

const summary = { page: () => import('./parts/DischargeSummary.vue') }

export default {
  'html/DrUnion/NewBR/BingRenZYMXXJContainer': summary,
  'html/DrUnion/NewBR/BingRenZYMXXJ': summary,
  'html/DrUnion/NewBR/BingRenJCBGMXContainer': pageParam =>
    examWindow('BingRenJCBGMX')({ ...pageParam, jianChaMc: '检查报告明细' }),
  'html/DrUnion/NewBR/BingRenZYMXJCInfoContainer': examWindow('BingRenZYMXJCInfo')
} satisfies Record<string, SharedPage | WindowRow>
