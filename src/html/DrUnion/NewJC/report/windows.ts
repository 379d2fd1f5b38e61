import type { WindowDescription } from '@/kit/windows/defineWindow'
import { examReportWindow } from '@/kit/record/examReportWindow'

export default {
  'html/DrUnion/NewJC/JianChaContainer': examReportWindow('JianChaInfo', 'html/BingRenXx/JianChaInfo')
} satisfies Record<string, WindowDescription>
