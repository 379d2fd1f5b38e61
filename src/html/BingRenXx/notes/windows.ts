import { noteWindow } from '@/kit/record/notes'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/BingRenXx/BingChengDetailContainer': noteWindow
} satisfies Record<string, WindowRow>
