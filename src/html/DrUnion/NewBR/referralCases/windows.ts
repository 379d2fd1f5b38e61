import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/NewBR/XiaZhuanBLLBContainer': {
    title: '上下转病历',
    frame: 'XiaZhuanBLLB',
    search: { placeholder: '请输入患者名称', event: 'showSearchXiaZhuanBL' }
  }
} satisfies Record<string, WindowDescription>
