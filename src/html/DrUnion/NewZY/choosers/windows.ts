import { departmentChooser, wardChooser } from '@/kit/alliance/choosers'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/DrUnion/NewZY/ChooseBingquFrameContainer': wardChooser,
  'html/DrUnion/NewZY/ChooseKeShiFrameContainer': departmentChooser
} satisfies Record<string, WindowRow>
