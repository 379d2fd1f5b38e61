import type { WindowDescription } from '@/kit/windows/defineWindow'
import { defineTemplateWindow } from '../parts/defineTemplateWindow'

export default {
  'html/YiDongZj/ydzj_A_ZhenDuanMBContainer': defineTemplateWindow('常用诊断', 'ydzj_A_ZhenDuanMB', [
    'ydzj_A_ZhenDuanMB_benren',
    'ydzj_A_ZhenDuanMB_keshi'
  ]),
  'html/YiDongZj/ydzj_A_ZhenDuanMoveContainer': { title: '调整诊断顺序', frame: 'ydzj_A_ZhenDuanMove' },
  'html/YiDongZj/ydzj_A_ZhenDuanSMContainer': { title: '诊断说明', frame: 'ydzj_A_ZhenDuanSM' }
} satisfies Record<string, WindowDescription>
