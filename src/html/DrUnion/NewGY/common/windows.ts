import { hostWindow } from '@/kit/hostWindow'
import type { WindowRow } from '@/kit/pageWindow'

export default {
  'html/DrUnion/NewGY/BaseContainer': hostWindow
} satisfies Record<string, WindowRow>
