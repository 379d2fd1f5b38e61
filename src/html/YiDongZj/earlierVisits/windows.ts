import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/YiDongZj/ydzj_JiuZhenLSContainer': { title: '就诊历史', frame: 'ydzj_JiuZhenLS' },
  'html/YiDongZj/ydzj_FuZhiMessContainer': { title: '就诊详细信息', frame: 'ydzj_FuZhiMess' }
} satisfies Record<string, WindowRow>
