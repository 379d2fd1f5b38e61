import { departmentChooserWindow, wardChooserWindow } from '@/kit/alliance/choosers'
import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/HuanZheGL/RuYuanSQ/YuYueZyContainer': { title: '床位预约', frame: 'NewYuYueZy' },
  'html/HuanZheGL/RuYuanSQ/YuYueCGContainer': { title: '预约成功', frame: 'YuYueCG' },
  'html/HuanZheGL/RuYuanSQ/ChooseBingquFrameContainer': wardChooserWindow,
  'html/HuanZheGL/RuYuanSQ/ChooseKeShiFrameContainer': departmentChooserWindow
} satisfies Record<string, WindowDescription>
