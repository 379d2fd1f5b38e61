import type { SharedPage, WindowDescription } from '@/kit/windows/defineWindow'
import { examReportWindow } from '@/kit/record/examReportWindow'

const summaryPage = { page: () => import('./parts/DischargeSummary.vue') }

export default {
  'html/DrUnion/NewBR/BingRenZYMXXJContainer': summaryPage,
  'html/DrUnion/NewBR/BingRenZYMXXJ': summaryPage,
  'html/DrUnion/NewBR/BingRenJCBGMXContainer': pageParam =>
    examReportWindow('BingRenJCBGMX')({ ...pageParam, jianChaMc: '检查报告明细' }),
  'html/DrUnion/NewBR/BingRenZYMXJCInfoContainer': examReportWindow('BingRenZYMXJCInfo')
} satisfies Record<string, SharedPage | WindowDescription>
