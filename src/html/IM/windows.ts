import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/IM/IMLiaoTianLB_win': {
    title: '会话消息',
    frame: 'IMLiaoTianLB_frm',
    right: {
      image: 'icon-add',
      click: page => page.openFrame({ page: 'IMLiaoTianLB_addgroup' })
    }
  },
  'html/IM/IMQunZuXX_win': { title: '群组信息', frame: 'IMQunZuXX_frm' },
  'html/IM/IMGeRenXX_win': { title: '详细信息', frame: 'IMGeRenXX_frm' },
  'html/IM/IMBingRenKeShiLB_win': { title: '选择患者', frame: 'IMBingRenKeShiLB_frm' },
  'html/IM/IMBingRenLB_win': { title: '选择患者', frame: 'IMBingRenLB_frm' },
  'html/IM/IMJiJiuXX_win': { title: '急救信息', frame: 'IMJiJiuXX_frm' }
} satisfies Record<string, WindowDescription>
