import type { WindowDescription } from '@/kit/windows/defineWindow'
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
} satisfies Record<string, WindowDescription>
