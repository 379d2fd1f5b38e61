import { departmentChooserWindow, wardChooserWindow } from '@/kit/alliance/choosers'
import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/NewZY/ChooseBingquFrameContainer': wardChooserWindow,
  'html/DrUnion/NewZY/ChooseKeShiFrameContainer': departmentChooserWindow
} satisfies Record<string, WindowDescription>
