import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/DrUnion/NewBR/XiaZhuanBLLBContainer': {
    title: '上下转病历',
    frame: 'XiaZhuanBLLB',
    search: { placeholder: '请输入患者名称', event: 'showSearchXiaZhuanBL' }
  }
} satisfies Record<string, WindowRow>
