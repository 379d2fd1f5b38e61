import { hostWindow } from '@/kit/windows/hostWindow'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/DrUnion/NewGY/BaseContainer': hostWindow
} satisfies Record<string, WindowRow>
