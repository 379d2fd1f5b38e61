import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YiDongZj/ydzj_LiaoTianLB_win': { title: '图文咨询', frame: 'ydzj_LiaoTianLB_frm' }
} satisfies Record<string, WindowDescription>
