import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/ViewTools/PictureShowContainer': ({ 图片URL, 当前图片下标 }) => ({
    title: '图片详情',
    frame: 'PicShow',
    pageParam: { 图片: 图片URL, 当前页: 当前图片下标 }
  }),
  'html/ViewTools/Document_win': { frame: 'Document_frm' },
  'html/ViewTools/Downloads_win': { title: '附件列表', frame: 'Downloads_frm' }
} satisfies Record<string, WindowDescription>
