import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YiDongZj/ydzj_AddBingRenContainer': { title: '新增接诊', frame: 'ydzj_AddBingRen' },
  'html/YiDongZj/ydzj_AddBingRenQRContainer': { title: '新增接诊', frame: 'ydzj_AddBingRenQR' },
  'html/YiDongZj/ydzj_AddBingRenTypeConatiner': { title: '新增接诊', frame: 'ydzj_AddBingRenType' }
} satisfies Record<string, WindowDescription>
