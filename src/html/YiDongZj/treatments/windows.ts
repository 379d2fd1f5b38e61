import { labHost } from '@/kit/orders/hosts'
import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/YiDongZj/ydzj_E_ZhiLiaoBaseContainer': labHost,
  'html/YiDongZj/ydzj_E_ZhiXingKSContainer': { title: '执行科室', frame: 'ydzj_E_ZhiXingKS' }
} satisfies Record<string, WindowRow>
