import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/MyCustom/KaoShiFLList_win': { title: '考试分类', frame: 'KaoShiFLList_frm' },
  'html/MyCustom/ZaiXianDT_win': { title: '在线答题', frame: 'ZaiXianDT_frm' }
} satisfies Record<string, WindowDescription>
