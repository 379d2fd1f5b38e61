import type { WindowRow } from '@/kit/windows/pageWindow'

export default {
  'html/DrUnion/HuiZhen/HuiZhenContainer': { title: '会诊申请单', frame: 'HuiZhen' }
} satisfies Record<string, WindowRow>
