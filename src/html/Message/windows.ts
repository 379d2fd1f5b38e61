import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/Message/MessageMain_win': { title: '消息', frame: 'MessageMain_frm' },
  'html/Message/KangShengSuDetail_win': { title: '抗生素审批信息', frame: 'KangShengSuDetail_frm' }
} satisfies Record<string, WindowDescription>
