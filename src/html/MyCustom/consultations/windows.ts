import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/MyCustom/HuiZhen_win': {
    title: '会诊申请',
    tabs: [
      { title: '我发起的', frame: 'HuiZhen_frm1', url: 'HuiZhen_frm', pageParam: { type: '0' } },
      { title: '向我发起', frame: 'HuiZhen_frm2', url: 'HuiZhen_frm', pageParam: { type: '1' } }
    ]
  },
  'html/MyCustom/HuiZhenXx_win': { title: '会诊信息', frame: 'HuiZhenXx_frm' }
} satisfies Record<string, WindowDescription>
