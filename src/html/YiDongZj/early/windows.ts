import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/YiDongZj/Main_win': { frame: 'Main_frm' },
  'html/YiDongZj/BingRenList_win': {
    title: '患者管理',
    frame: 'ydzj_BingRenList_frm',
    url: 'BingRenList_frm'
  }
} satisfies Record<string, WindowRow>
