import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/Patient/MDTHuiZhen_win': { title: 'MDT会诊', frame: 'MDTHuiZhen_frm' },
  'html/Patient/MDTHuiZhenDetail_win': { title: 'MDT会诊详情', frame: 'MDTHuiZhenDetail_frm' }
} satisfies Record<string, WindowDescription>
