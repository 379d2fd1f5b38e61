import { noteWindow } from '@/kit/record/notes'
import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/Patient/BingChengDetailContainer': noteWindow
} satisfies Record<string, WindowDescription>
