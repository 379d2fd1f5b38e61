import type { WindowDescription } from '@/kit/windows/defineWindow'
import { openWindow } from '@/shell/windows'

export default {
  'html/YiXueZiXun/yxzx_Main_win': {
    title: '医学资讯',
    right: { image: 'icon-add', click: () => openWindow({ page: 'html/YiXueZiXun/yxzx_Setting_win' }) },
    tabs: [
      { title: '头条', frame: 'yxzx_Main_frm', pageParam: { type: '0' } },
      { title: '资讯', frame: 'yxzx_Main_frm1', url: 'yxzx_Main_frm', pageParam: { type: '1' } },
      { title: '学术', frame: 'yxzx_Main_frm2', url: 'yxzx_Main_frm', pageParam: { type: '2' } },
      { title: '收藏', frame: 'yxzx_Main_frm3', url: 'yxzx_Main_frm', pageParam: { type: '3' } }
    ]
  },
  'html/YiXueZiXun/yxzx_Setting_win': { title: '资讯订阅', frame: 'yxzx_Setting_frm' }
} satisfies Record<string, WindowDescription>
