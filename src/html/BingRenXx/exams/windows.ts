import type { WindowRow } from '@/kit/windows/pageWindow'
import { examWindow } from '@/kit/record/examWindow'

export default {
  'html/BingRenXx/JianChaContainer': examWindow('JianChaInfo')
} satisfies Record<string, WindowRow>
