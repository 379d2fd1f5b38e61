import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/YiDongQM/YiDongQMDetail_win': { title: '签名详情', frame: 'YiDongQMDetail_frm' },
  'html/YiDongQM/YiDongQMAddZS_win': { title: '新办证书', frame: 'YiDongQMAddZS_frm' },
  'html/YiDongQM/YiDongQMShowZS_win': { title: '展示证书', frame: 'YiDongQMShowZS_frm' }
} satisfies Record<string, WindowDescription>
