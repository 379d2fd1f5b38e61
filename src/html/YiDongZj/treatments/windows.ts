import { labOrTreatmentWindow } from '@/kit/orders/hosts'
import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YiDongZj/ydzj_E_ZhiLiaoBaseContainer': labOrTreatmentWindow,
  'html/YiDongZj/ydzj_E_ZhiXingKSContainer': { title: '执行科室', frame: 'ydzj_E_ZhiXingKS' }
} satisfies Record<string, WindowDescription>
