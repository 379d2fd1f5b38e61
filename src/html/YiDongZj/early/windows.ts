import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YiDongZj/Main_win': { frame: 'Main_frm' },
  'html/YiDongZj/BingRenList_win': {
    title: '患者管理',
    frame: 'ydzj_BingRenList_frm',
    url: 'BingRenList_frm'
  }
} satisfies Record<string, WindowDescription>
