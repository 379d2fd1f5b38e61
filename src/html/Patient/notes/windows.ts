import { noteWindow } from '@/kit/record/notes'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/Patient/BingChengDetailContainer': noteWindow
} satisfies Record<string, WindowRow>
