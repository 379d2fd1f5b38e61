import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YuanNeiZiXun/YuanNeiZiXun_win': { title: '院内资讯', frame: 'YuanNeiZiXun_frm' },
  'html/YuanNeiZiXun/YuanNeiDetail_win': ({ BiaoTi }) => ({
    title: BiaoTi || '资讯详情',
    frame: 'YuanNeiDetail_frm',
    allowEdit: true
  })
} satisfies Record<string, WindowDescription>
