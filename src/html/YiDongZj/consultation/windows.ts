import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/YiDongZj/ydzj_LiaoTianLB_win': { title: '图文咨询', frame: 'ydzj_LiaoTianLB_frm' }
} satisfies Record<string, WindowRow>
