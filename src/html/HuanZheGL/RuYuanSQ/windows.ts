import { departmentChooser, wardChooser } from '@/kit/alliance/choosers'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/HuanZheGL/RuYuanSQ/YuYueZyContainer': { title: '床位预约', frame: 'NewYuYueZy' },
  'html/HuanZheGL/RuYuanSQ/YuYueCGContainer': { title: '预约成功', frame: 'YuYueCG' },
  'html/HuanZheGL/RuYuanSQ/ChooseBingquFrameContainer': wardChooser,
  'html/HuanZheGL/RuYuanSQ/ChooseKeShiFrameContainer': departmentChooser
} satisfies Record<string, WindowRow>
