import type { WindowRow } from '@/kit/windows/pageWindow'
import { examWindow } from '@/kit/record/examWindow'

export default {
  'html/DrUnion/NewJC/JianChaContainer': examWindow('JianChaInfo', 'html/BingRenXx/JianChaInfo')
} satisfies Record<string, WindowRow>
