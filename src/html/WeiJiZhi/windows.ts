import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/WeiJiZhi/WeiJiZhi_win': { title: '危急值', frame: 'WeiJiZhi_frm' },
  'html/WeiJiZhi/WeiJiZhiJYQR_win': { title: '检验危急值确认', frame: 'WeiJiZhiJYQR_frm' },
  'html/WeiJiZhi/WeiJiZhiJCQR_win': { title: '检查危急值确认', frame: 'WeiJiZhiJCQR_frm' }
} satisfies Record<string, WindowDescription>
