import type { WindowDescription } from '@/kit/windows/defineWindow'
import { examReportWindow } from '@/kit/record/examReportWindow'

export default {
  'html/BingRenXx/JianChaContainer': examReportWindow('JianChaInfo')
} satisfies Record<string, WindowDescription>
