import type { WindowRow } from '@/kit/windows/pageWindow'
import { openWindow } from '@/shell/windows'

export default {
  'html/AllModule_win': {
    title: '全部应用',
    frame: 'AllModule_frm',
    right: {
      text: '自定义首页',
      click: () => openWindow({ page: 'html/My/DeskTopDefine_win' })
    }
  }
} satisfies Record<string, WindowRow>
