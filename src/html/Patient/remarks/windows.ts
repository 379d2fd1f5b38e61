import type { WindowRow } from '@/kit/windows/pageWindow'
import { freeName, openWindow } from '@/shell/windows'

export default {
  'html/Patient/HuanZheBZList_win': {
    frame: 'HuanZheBZList_frm',
    right: {
      image: 'icon-add',
      click: ({ pageParam }) =>
        openWindow({
          name: freeName('HuanZheBZDetail_win'),
          page: 'html/Patient/HuanZheBZDetail_win',
          pageParam
        })
    }
  },
  'html/Patient/HuanZheBZDetail_win': { title: '添加备注', frame: 'HuanZheBZDetail_frm' }
} satisfies Record<string, WindowRow>
