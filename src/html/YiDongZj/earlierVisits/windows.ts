import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YiDongZj/ydzj_JiuZhenLSContainer': { title: '就诊历史', frame: 'ydzj_JiuZhenLS' },
  'html/YiDongZj/ydzj_FuZhiMessContainer': { title: '就诊详细信息', frame: 'ydzj_FuZhiMess' }
} satisfies Record<string, WindowDescription>
