import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/DrUnion/HuiZhen/HuiZhenContainer': { title: '会诊申请单', frame: 'HuiZhen' }
} satisfies Record<string, WindowDescription>
