import { hostWindow } from '@/kit/windows/hostWindow'
import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/NewGY/BaseContainer': hostWindow
} satisfies Record<string, WindowDescription>
