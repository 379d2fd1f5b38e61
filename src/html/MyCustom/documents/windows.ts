import type { WindowRow } from '@/kit/windows/pageWindow'
import { openWindow } from '@/shell/windows'

const right = {
  image: 'icon-download',
  click: () => openWindow({ page: 'html/MyCustom/yewu_FileDownLoadListContainer' })
}

export default {
  'html/MyCustom/yewu_FileListContainer': ({ mess, title }) => ({
    title: mess ? title : '文件查阅',
    right,
    frame: 'yewu_FileList'
  }),
  'html/MyCustom/yewu_FileChildListContainer': ({ mess }) => ({
    title: mess?.MuLuMC,
    right,
    frame: 'yewu_FileChildList'
  }),
  'html/MyCustom/yewu_FileDownLoadListContainer': { title: '下载文件管理', frame: 'yewu_FileDownLoadList' },
  'html/MyCustom/DataIndex_win': { right, frame: 'DataIndex_frm' }
} satisfies Record<string, WindowRow>
