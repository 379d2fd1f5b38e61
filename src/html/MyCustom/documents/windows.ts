import type { WindowDescription } from '@/kit/windows/defineWindow'
import { openWindow } from '@/shell/windows'

const downloadsButton = {
  image: 'icon-download',
  click: () => openWindow({ page: 'html/MyCustom/yewu_FileDownLoadListContainer' })
}

export default {
  'html/MyCustom/yewu_FileListContainer': ({ mess, title }) => ({
    title: mess ? title : '文件查阅',
    right: downloadsButton,
    frame: 'yewu_FileList'
  }),
  'html/MyCustom/yewu_FileChildListContainer': ({ mess }) => ({
    title: mess?.MuLuMC,
    right: downloadsButton,
    frame: 'yewu_FileChildList'
  }),
  'html/MyCustom/yewu_FileDownLoadListContainer': { title: '下载文件管理', frame: 'yewu_FileDownLoadList' },
  'html/MyCustom/DataIndex_win': { right: downloadsButton, frame: 'DataIndex_frm' }
} satisfies Record<string, WindowDescription>
