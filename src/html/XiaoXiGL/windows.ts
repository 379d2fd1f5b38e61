import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/XiaoXiGL/XiaoXiZX_win': { title: '患者通知', frame: 'XiaoXiZX' },
  'html/XiaoXiGL/YiXuanLXR_win': { title: '确认患者', frame: 'YiXuanLXR' },
  'html/XiaoXiGL/XuanZeLXR_win': { title: '选择患者', frame: 'LianXiRenFilter_frm' },
  'html/XiaoXiGL/FaXiaoXi_win': { title: '发消息', frame: 'FaXiaoXi' }
} satisfies Record<string, WindowDescription>
