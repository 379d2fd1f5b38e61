import type { WindowDescription } from '@/kit/windows/defineWindow'
import { unusedWindowName, openWindow } from '@/shell/windows'

export default {
  'html/Patient/HuanZheBZList_win': {
    frame: 'HuanZheBZList_frm',
    right: {
      image: 'icon-add',
      click: ({ pageParam }) =>
        openWindow({
          name: unusedWindowName('HuanZheBZDetail_win'),
          page: 'html/Patient/HuanZheBZDetail_win',
          pageParam
        })
    }
  },
  'html/Patient/HuanZheBZDetail_win': { title: '添加备注', frame: 'HuanZheBZDetail_frm' }
} satisfies Record<string, WindowDescription>
